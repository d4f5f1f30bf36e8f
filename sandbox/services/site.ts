import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { escapeHtml, htmlPage } from "../html";
import { Reply, type Call, type World } from "../world";

const icon = join(__dirname, "../../assets/icon.png");

/** A face whose colour follows from the seed. */
function avatar(seed: string) {
  const hue = createHash("sha256").update(seed).digest().readUInt16BE() % 360;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64" width="256" height="256">
<rect width="64" height="64" fill="hsl(${hue},70%,82%)"/>
<g fill="hsl(${hue},45%,32%)"><circle cx="32" cy="25" r="11"/><circle cx="32" cy="62" r="22"/></g></svg>`;
}

/** Stand-ins for the web pages and pictures that the settings link to. */
const service = (_world: World) => {
  const page = ({ path }: Call) => {
    const name = path.split("/").slice(2).join(" ").replaceAll("-", " ").trim() || "Zorvi";
    return htmlPage(
      name[0]!.toUpperCase() + name.slice(1),
      `<p>The sandbox stands in for the page at <code>${escapeHtml(path)}</code>.</p>`,
    );
  };
  const picture = ({ path, query }: Call) =>
    new Reply(200, avatar(path + query.toString()), { "content-type": "image/svg+xml" });
  return {
    routes: {
      "GET /site": page,
      "GET /site/*": page,
      "GET /avatars": picture,
      "GET /avatars/*": picture,
      "GET /pictures/*": () => new Reply(200, readFileSync(icon), { "content-type": "image/png" }),
    },
  };
};

export default service;
