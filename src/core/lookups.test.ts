import { createBatcher } from "./lookups";

const asked: string[][] = [];
beforeEach(() => void (asked.length = 0));

const load = createBatcher<string, string>({
  size: 3,
  keyOf: (text) => text.toLowerCase(),
  async ask(texts) {
    asked.push(texts);
    if (texts.includes("bad")) throw new Error("refused");
    return new Map(
      texts.filter((text) => text !== "nobody").map((text) => [text.toLowerCase(), `${text}!`]),
    );
  },
});

test("lookups in one tick share a request, without duplicates", async () => {
  const found = await Promise.all(["A", "b", "a", "nobody", "d", "B"].map(load));
  expect(found).toEqual(["A!", "b!", "A!", null, "d!", "b!"]);
  expect(asked).toEqual([["A", "b", "nobody"], ["d"]]);
  await load("a");
  expect(asked).toHaveLength(3);
});

test("a failed request rejects only its own lookups", async () => {
  const results = await Promise.allSettled(["a", "bad", "c", "d"].map(load));
  expect(results.map(({ status }) => status)).toEqual([
    ...["rejected", "rejected", "rejected"],
    "fulfilled",
  ]);
});

test("a lookup made during a request goes into the next one", async () => {
  const first = load("a");
  await Promise.resolve();
  expect(await Promise.all([first, load("a")])).toEqual(["a!", "a!"]);
  expect(asked).toEqual([["a"], ["a"]]);
});
