import { randomUUID } from "node:crypto";
import { ok, Refusal, Reply, type Call, type World } from "../world";
import { signedIn } from "./session";

interface File {
  id: string;
  size: number;
  /** The upload URL is signed for exactly these headers. */
  headers: Record<string, string>;
  until: number;
  bytes?: Buffer;
}

const megabyte = 1024 * 1024;

/** The backend's pre-signed upload URLs, and the storage behind them. */
const service = (world: World) => {
  const files = new Map<string, File>();
  const addressOf = ({ headers }: Call, key: string) => `http://${headers.host}/storage/${key}`;

  return {
    routes: {
      "POST /backend/v1/files/avatar/upload/request": (call: Call) => {
        signedIn(world, call);
        const { fileName, fileSize, fileType } = call.body ?? {};
        if (typeof fileName !== "string") throw new Refusal(400, "fileName must be a string");
        if (!/^image\//.test(fileType)) throw new Refusal(400, "Only pictures can be an avatar");
        if (!(fileSize > 0 && fileSize <= 5 * megabyte)) {
          throw new Refusal(400, "The picture must have no more than 5 MB");
        }
        const key = `${randomUUID()}-${fileName.replace(/[^\w.-]/g, "_")}`;
        const headers = { "content-type": fileType, "cache-control": "max-age=31536000" };
        const until = world.clock.now() + 15 * 60 * 1000;
        const id = randomUUID();
        files.set(key, { id, size: fileSize, headers, until });
        return ok({
          uploadUrl: addressOf(call, key),
          fileId: id,
          fileKey: key,
          uploadInstructions: headers,
        });
      },

      "PUT /storage/:key": ({ params, headers, bytes }: Call) => {
        const file = files.get(params.key!);
        const refuse = (status: number, code: string) =>
          new Reply(status, `<Error><Code>${code}</Code></Error>`, {
            "content-type": "application/xml",
          });
        if (!file || world.clock.now() > file.until) return refuse(403, "AccessDenied");
        if (headers.authorization) return refuse(400, "InvalidArgument");
        if (Object.entries(file.headers).some(([name, value]) => headers[name] !== value)) {
          return refuse(403, "SignatureDoesNotMatch");
        }
        file.bytes = bytes;
        return new Reply(200, undefined);
      },

      "POST /backend/v1/files/upload/confirm": (call: Call) => {
        signedIn(world, call);
        const { fileId, fileKey, actualFileSize } = call.body ?? {};
        const file = files.get(fileKey);
        if (file?.id !== fileId) throw new Refusal(404, "No such upload");
        if (file?.bytes?.length !== actualFileSize) {
          throw new Refusal(400, "The file has not arrived whole");
        }
        return ok({ fileId, accessUrl: addressOf(call, fileKey) });
      },

      "GET /storage/:key": ({ params }: Call) => {
        const file = files.get(params.key!);
        return file?.bytes ? new Reply(200, file.bytes, file.headers) : new Reply(404, undefined);
      },
    },
  };
};

export default service;
