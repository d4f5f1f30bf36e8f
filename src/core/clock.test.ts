import { confirmedNow, correctedNow } from "./clock";

const minute = 60_000;
const noon = Date.UTC(2030, 0, 1, 12);

const fetchMock = jest.spyOn(globalThis, "fetch");
beforeAll(() => void jest.useFakeTimers());
afterAll(() => {
  jest.useRealTimers();
  fetchMock.mockRestore();
});

/** The phone sends at noon by its own clock, and reads the reply after some minutes. */
async function ask({ date, after = 0 }: { date: number; after?: number }) {
  jest.setSystemTime(noon);
  fetchMock.mockImplementationOnce(async () => {
    jest.setSystemTime(noon + after * minute);
    const headers = { date: new Date(noon + date * minute).toUTCString() };
    return new Response("{}", { status: 401, headers });
  });
  const time = await confirmedNow();
  return (time! - Date.now()) / minute;
}

test.each([
  ["a clock that is a day fast is corrected", { date: -1440 }, -1440],
  ["so is one that is two hours slow", { date: 120 }, 120],
  ["the seconds that a request takes are no error", { date: 0.9 }, 0],
  ["nor is the time that a phone sleeps before it reads the reply", { date: 0, after: 90 }, 0],
  ["nor is a clock that is put right meanwhile", { date: -1440, after: -1440 }, 0],
  ["a clock that is wrong too is corrected by what is certain", { date: -30, after: 90 }, -30],
])("%s", async (_, reply, correction) => {
  expect(await ask(reply)).toBe(correction);
});

test("without a reply, or without a date in it, the time stays as it is and isn't certain", async () => {
  await ask({ date: 120 });
  fetchMock.mockResolvedValueOnce(new Response("{}"));
  expect(await confirmedNow()).toBeUndefined();
  fetchMock.mockRejectedValueOnce(new TypeError("fetch failed"));
  expect(await confirmedNow()).toBeUndefined();
  expect(correctedNow()).toBe(Date.now() + 120 * minute);
});
