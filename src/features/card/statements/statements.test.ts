import {
  defaultLastThreeMonthsRange,
  isWorthPolling,
  pickCacheHitFromList,
  toStatementRequestView,
  type StatementRecord,
} from "./model";
import { fileNameOf } from "./shareStatementPdf";

/** A local time in 2031. The month counts from 1. */
const at = (month: number, day: number, ...time: number[]) =>
  new Date(2031, month - 1, day, ...time).toISOString();

beforeAll(() => jest.useFakeTimers({ now: new Date(at(1, 5, 12)) }));
afterAll(() => jest.useRealTimers());

const request = (status: string, createdAt: string) =>
  toStatementRequestView({ id: status, status, createdAt } as StatementRecord);
const [morning, noon, yesterday] = [at(1, 5, 8), at(1, 5, 11, 30), at(1, 4, 23)];

test("three months before 31 May is the end of February", () => {
  const { startAt } = defaultLastThreeMonthsRange(new Date(at(5, 31, 9)));
  expect(startAt).toBe(at(2, 28));
});

test.each([
  [[], undefined],
  [[request("GENERATED", morning), request("FAILED", noon)], undefined],
  [[request("FAILED", morning), request("DOWNLOADED", noon)], "ready"],
  [[request("GENERATED", yesterday)], undefined],
  [[request("PENDING", yesterday)], "generating"],
])("only the newest request is reopened (case %#)", (requests, phase) => {
  expect(pickCacheHitFromList(requests)?.phase).toBe(phase);
});

test("a request is polled while it is open, for an hour at most", () => {
  const requests = [request("PENDING", noon), request("PENDING", morning), request("FAILED", noon)];
  expect(requests.map((one) => isWorthPolling(one))).toEqual([true, false, false]);
});

test.each([
  ["a/b\\march.pdf", "march.pdf"],
  ["a/..", "zorvi-statement-7.pdf"],
  [undefined, "zorvi-statement-7.pdf"],
])("the file name %s becomes %s", (fileName, saved) => {
  expect(fileNameOf({ requestId: "7", fileName })).toBe(saved);
});
