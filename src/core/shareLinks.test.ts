import { telegramShareLink, xShareLink } from "./shareLinks";

test("the text and the link are encoded separately for each network", () => {
  const text = "我中奖了 & you? 50% (off!)";
  const link = "https://zorvi.example/draw/1?a=b&c=d#e";
  for (const address of [telegramShareLink(text, link), xShareLink(text, link)]) {
    const { searchParams } = new URL(address);
    expect(Object.fromEntries(searchParams)).toEqual({ text, url: link });
  }
});
