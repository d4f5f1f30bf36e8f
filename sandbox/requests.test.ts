import { multipartOf } from "./multipart";
import { cursorPage } from "./paging";
import type { Call } from "./world";

test("a multipart body keeps its order and its binary content", async () => {
  const picture = Uint8Array.of(0xff, 0xd8, 13, 10, 13, 10, 0);
  const form = new FormData();
  form.append("document", new Blob([picture], { type: "image/jpeg" }), "front.jpg");
  form.append("name", "美玲");
  const request = new Request("http://sandbox", { method: "POST", body: form });
  const headers = { "content-type": request.headers.get("content-type")! };
  const bytes = Buffer.from(await request.arrayBuffer());

  expect(multipartOf({ headers, bytes } as unknown as Call)).toMatchObject([
    {
      name: "document",
      fileName: "front.jpg",
      contentType: "image/jpeg",
      bytes: Buffer.from(picture),
    },
    { name: "name", text: "美玲" },
  ]);
  const cut = { headers, bytes: bytes.subarray(0, 150) } as unknown as Call;
  expect(() => multipartOf(cut)).toThrow("incomplete");
});

test("a cursor survives a new first item, and an unknown one is refused", () => {
  const items = ["c", "b", "a"].map((id) => ({ id }));
  const query = (cursor: string) => new URLSearchParams({ limit: "2", cursor });
  const { nextCursor } = cursorPage(items, query(""));
  expect(cursorPage([{ id: "d" }, ...items], query(nextCursor!))).toMatchObject({
    items: [{ id: "a" }],
    nextCursor: null,
  });
  expect(() => cursorPage(items, query("0"))).toThrow("Invalid cursor");
});
