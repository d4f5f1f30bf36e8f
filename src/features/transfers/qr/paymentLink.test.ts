import { UNIVERSAL_LINK } from "@/core/constants";
import { payeeOf, paymentLinkTo } from "./paymentLink";

test("an e-mail address survives the round trip through its link", () => {
  const link = paymentLinkTo("a+b@x.io");
  expect(link).toBe(`${UNIVERSAL_LINK}/send?email=a%2Bb%40x.io`);
  expect(payeeOf(link)).toBe("a+b@x.io");
  expect(payeeOf(paymentLinkTo("zoë&co=?#/%@例え.jp"))).toBe("zoë&co=?#/%@例え.jp");
});

test.each([
  `${UNIVERSAL_LINK}/send/?email=a%40x.io`,
  `${UNIVERSAL_LINK}/send?email=`,
  `${UNIVERSAL_LINK}/send`,
  `${UNIVERSAL_LINK}/luckydraw/abc?email=a%40x.io`,
  `${UNIVERSAL_LINK}.evil.example/send?email=a%40x.io`,
  `${UNIVERSAL_LINK.replace("http", "ftp")}/send?email=a%40x.io`,
  "https://evil.example/send?email=a%40x.io",
  "javascript:alert(1)",
  "a@x.io",
  "0x833589fcd6edb6e08f4c7c32d4f71b54bda02913",
  "",
])("%s is not a payment link", (text) => {
  expect(payeeOf(text)).toBeUndefined();
});
