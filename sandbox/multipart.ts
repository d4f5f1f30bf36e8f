import { Refusal, type Call } from "./world";

export interface MultipartField {
  name: string;
  fileName: string | undefined;
  contentType: string | undefined;
  bytes: Buffer;
  text: string;
}

/** The fields of a multipart/form-data body, in the order in which they were sent. */
export function multipartOf({ headers, bytes }: Call): MultipartField[] {
  const [, boundary] =
    /^multipart\/form-data;.*boundary="?([^";]+)/i.exec(headers["content-type"] ?? "") ?? [];
  if (!boundary) throw new Refusal(400, "The body must be multipart/form-data");
  // Latin-1 maps each byte to one character, so binary files survive the split.
  const sections = `\r\n${bytes.toString("latin1")}`.split(`\r\n--${boundary}`).slice(1);
  if (!sections.pop()?.startsWith("--")) throw new Refusal(400, "The multipart body is incomplete");
  return sections.map((section) => {
    const headEnd = section.indexOf("\r\n\r\n");
    const head = Buffer.from(section.slice(0, headEnd), "latin1").toString();
    const content = Buffer.from(section.slice(headEnd + 4), "latin1");
    return {
      name: /\bname="([^"]*)"/i.exec(head)?.[1] ?? "",
      fileName: /\bfilename="([^"]*)"/i.exec(head)?.[1],
      contentType: /^content-type: *(.+)$/im.exec(head)?.[1],
      bytes: content,
      text: content.toString(),
    };
  });
}
