import { joinTexts } from "./joinTexts";

test.each([
  [["I accept the", "E-sign consent"], "I accept the E-sign consent"],
  [["我同意", "《卡条款》", "和", "《隐私政策》"], "我同意《卡条款》和《隐私政策》"],
  [["我同意", "Zorvi 卡條款", "和", "隱私權政策"], "我同意 Zorvi 卡條款和隱私權政策"],
  [["请选择。", "Zorvi 卡"], "请选择。Zorvi 卡"],
])("%j in one line", (texts, line) => {
  expect(joinTexts(texts)).toBe(line);
});
