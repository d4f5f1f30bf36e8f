import { Reply, type Call, type World } from "../../world";

const star = "M16 8.5l2.3 4.8 5.2.7-3.8 3.6 1 5.2-4.7-2.6-4.7 2.6 1-5.2L8.5 14l5.2-.7Z";

/** Outlines on a 32 × 32 grid, by file name. */
const outlines: Record<string, string> = {
  "bell.svg": "M9.5 20.5h13L21 18v-4a5 5 0 0 0-10 0v4ZM14.5 23.5h3",
  "person.svg": "M16 9a3.3 3.3 0 1 0 0 6.6A3.3 3.3 0 0 0 16 9ZM10 23c.5-5.5 11.5-5.5 12 0",
  "chat.svg": "M11 10h10q2 0 2 2v6q0 2-2 2h-5l-4 3.5V20h-1q-2 0-2-2v-6q0-2 2-2Z",
  "heart.svg": "M16 23C4 15 12 6.5 16 12.5 20 6.5 28 15 16 23Z",
  "vault.svg":
    "M11 9h10q2 0 2 2v10q0 2-2 2H11q-2 0-2-2V11q0-2 2-2ZM16 13a3 3 0 1 0 0 6 3 3 0 0 0 0-6Z",
};

/** The pictures of the task list. An unknown name gets a star. */
const service = (_world: World) => ({
  routes: {
    "GET /pictures/task/:name": ({ params }: Call) =>
      new Reply(
        200,
        `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" width="128" height="128">
<rect width="32" height="32" rx="10" fill="#ECEBFF"/>
<path d="${outlines[params["name"]!] ?? star}" fill="none" stroke="#4C48FF" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round"/></svg>`,
        { "content-type": "image/svg+xml" },
      ),
  },
});

export default service;
