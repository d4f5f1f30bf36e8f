import { Reply } from "./world";

export const escapeHtml = (text: string) =>
  text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);

const style = `
body { font: 16px/1.45 system-ui; max-width: 46rem; margin: 2.5rem auto; padding: 0 1rem; color: #1c1c1e }
h2 { margin: 2rem 0 .5rem; padding-top: 1rem; border-top: 1px solid #ddd; font-size: 1.15rem }
form { display: flex; flex-wrap: wrap; gap: .5rem; align-items: end; margin: .75rem 0 }
label { display: grid; font-size: .8rem; color: #666 }
input, select, button { font: 1rem system-ui; height: 2.25rem; box-sizing: border-box; padding: 0 .6rem; max-width: 18rem }
input { width: 9rem }
li { overflow-wrap: anywhere }
[role=status] { position: sticky; top: 0; padding: .75rem 1rem; background: #fff6d6; border-radius: .5rem }`;

/** A plain HTML page. The title is escaped here; the caller escapes what it puts into `content`. */
export const htmlPage = (title: string, content: string, status = 200) =>
  new Reply(
    status,
    `<!doctype html><html lang="en"><meta name="viewport" content="width=device-width">
<title>${escapeHtml(title)}</title><style>${style}</style>
<h1>${escapeHtml(title)}</h1>${content}`,
    { "content-type": "text/html; charset=utf-8" },
  );
