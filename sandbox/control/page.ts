import { escapeHtml, htmlPage } from "../html";
import { Reply, type Routes, type World } from "../world";
import type { Action, Controls, Field } from "./actions";
import { optionsOf, runAction } from "./runAction";

/** These sections come first; the features' own follow by title. */
const firstSections = ["People", "Mail", "Clock", "Wallets", "Prices", "Backend"];

const rankOf = ({ title }: Controls) =>
  firstSections.includes(title) ? firstSections.indexOf(title) : firstSections.length;

/** The page from which a person plays the outside world. Services contribute its sections. */
export function controlRoutes(world: World): Routes {
  function input(name: string, field: Field) {
    if (typeof field === "string") return `<input name="${name}" value="${escapeHtml(field)}">`;
    const options = optionsOf(world, field).map((one) => `<option>${escapeHtml(one)}</option>`);
    return `<select name="${name}">${options.join("")}</select>`;
  }

  function form({ label, fields }: Action) {
    const inputs = Object.entries(fields).map(
      ([name, field]) => `<label>${name}${input(name, field)}</label>`,
    );
    return `<form method="post" action="/control/actions/${encodeURIComponent(label)}">
${inputs.join("")}<button>${escapeHtml(label)}</button></form>`;
  }

  async function section({ title, status, actions = [] }: Controls) {
    const lines = ((await status?.()) ?? []).map((line) => `<li>${escapeHtml(line)}</li>`);
    const list = lines.length > 0 ? `<ul>${lines.join("")}</ul>` : "";
    return `<h2>${escapeHtml(title)}</h2>${list}${actions.map(form).join("")}`;
  }

  return {
    "GET /control": async ({ query }) => {
      const all = world.services().flatMap(({ controls }) => controls ?? []);
      all.sort((a, b) => rankOf(a) - rankOf(b) || a.title.localeCompare(b.title));
      const result = query.get("result");
      const notice = result ? `<p role="status">${escapeHtml(result)}</p>` : "";
      return htmlPage("Zorvi sandbox", notice + (await Promise.all(all.map(section))).join(""));
    },

    "POST /control/actions/:label": async ({ params: { label = "" }, bytes }) => {
      const values = Object.fromEntries(new URLSearchParams(bytes.toString()));
      const result = await runAction(world, label, values).catch(
        (error: Error) => `Failed. ${error.message}`,
      );
      // The redirect keeps a reload of the page from running the action again.
      const query = new URLSearchParams({ result: `${label}: ${result}` });
      return new Reply(303, undefined, { location: `/control?${query.toString()}` });
    },
  };
}
