import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { sampleFields } from "../../../../sandbox/services/card/applicationRules";
import applications from "../../../../sandbox/services/card/applications";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { agreementsRouteOf, noticeOf, resumeRouteOf } from "../spend/noticeRules";
import {
  addressOf,
  emptyAddress,
  parseBillingAddress,
  withSelectedAddress,
} from "./billingAddress";
import type { CardApplication } from "./model";
import { getCompletionLink, getProgress } from "./progress";
import { cardApplicationService as service } from "./service";

const sandbox = useSandbox();

const { address } = sampleFields;
const forms = { ...sampleFields, firstName: "Bo", lastName: "Lee" } as CardApplication;
const submitted = { ...forms, vevozavoUserId: "1" };
const finished = { ...forms, uploadedDocuments: ["a-selfie.jpg", "a-passport.jpg"] };

test.each<[string, CardApplication | undefined, string]>([
  ["no record", undefined, "check-eligibility"],
  ["only an id", { userId: "1" }, "check-eligibility"],
  ["later steps without the first", { ...forms, firstName: " " }, "personal-info"],
  ["no region", { ...forms, address: { ...address, region: "" } }, "address-info"],
  ["no salary", { ...forms, annualSalary: "" }, "occupation-info"],
  ["a salary of zero and a passport", { ...submitted, annualSalary: 0 }, "document-upload"],
  ["an ID card", { ...submitted, uploadIdType: "idCard" }, "proof-of-identity"],
  ["not submitted", { ...submitted, applicationStatus: "notStarted" }, "identity-verification"],
  ["a document", { ...forms, uploadedDocuments: ["x-drivers"] }, "selfie-upload"],
  [
    "an entry that is no text",
    { ...submitted, uploadIdType: "idCard", uploadedDocuments: [null!, "idCard", "idCard"] },
    "selfie-upload",
  ],
  [
    "half an ID",
    { ...submitted, uploadIdType: "idCard", uploadedDocuments: ["idCard-front"] },
    "proof-of-identity",
  ],
  [
    "the front of an ID twice",
    { ...submitted, uploadIdType: "idCard", uploadedDocuments: ["idCard-front", "idCard-front"] },
    "proof-of-identity",
  ],
  [
    "a whole ID",
    { ...submitted, uploadIdType: "idCard", uploadedDocuments: ["idCard-front", "idCard-back"] },
    "selfie-upload",
  ],
  ["everything", finished, "review"],
])("an application with %s resumes at the right page", (_, application, page) => {
  expect(resumeRouteOf(application)).toBe(`/card-application/${page}`);
});

test.each([
  [undefined, "offer", undefined],
  ["initiated", "offer", undefined],
  ["needsVerification", "offer", "needsInformation"],
  ["needsInformation", "needsInformation", "needsInformation"],
  ["denied", "denied", "denied"],
] as const)("status %s shows %s before the selfie and %s after it", (status, before, after) => {
  const of = (record: CardApplication) =>
    noticeOf({ ...record, ...(status && { applicationStatus: status }) });
  expect([of(forms), of(finished)]).toEqual([before, after]);
});

test.each([
  ["US", "AU", "agreements-us"],
  ["AU", "USA", "agreements-us"],
  ["us", "usa", "agreements"],
])("living in %s with a document from %s leads to %s", (countryCode, countryOfIssue, page) => {
  const application = { address: { ...address, countryCode }, countryOfIssue };
  expect(agreementsRouteOf(application)).toBe(`/card-activation/${page}`);
});

test("a completion link needs both of its parts, and encodes the id", () => {
  const url = { applicationCompletionLinkUrl: "https://example.com/kyc" };
  expect(getCompletionLink(url)).toBeNull();
  expect(getCompletionLink({ ...url, applicationCompletionLinkUserId: "a&b" })).toBe(
    "https://example.com/kyc?userId=a%26b",
  );
});

describe("an address", () => {
  test("is trimmed, loses an empty second line and gets its country code in capitals", () => {
    const typed = { ...address, line2: "  ", postalCode: " AB-1 2C ", countryCode: "de" };
    expect(parseBillingAddress(typed)).toStrictEqual({
      ...address,
      postalCode: "AB-1 2C",
      countryCode: "DE",
    });
  });

  test.each([
    [{ line1: "", city: "" }, "Please enter your address"],
    [{ line1: "x".repeat(101) }, "Address is too long"],
    [{ postalCode: "AB_12" }, "Please enter a valid postal/zip code"],
    [{ postalCode: "1234567890" }, "Please enter a valid postal/zip code"],
    [{ countryCode: "AUS" }, "Please pick your country from the address suggestions"],
  ])("with %j is refused", (change, message) => {
    expect(() => parseBillingAddress({ ...address, ...change })).toThrow(message);
  });

  test.each([
    [" germany ", "DE"],
    ["United States", "US"],
    ["USA", "US"],
    ["Deutschland", "DE"],
    ["Neverland", "AU"],
  ])("with the country typed as '%s' has the code %s", (country, countryCode) => {
    expect(addressOf({ ...emptyAddress, ...address, country }).countryCode).toBe(countryCode);
  });

  test("needs a place from the search, though the country's name is known", () => {
    const typed = { ...emptyAddress, ...address, countryCode: "" };
    expect(() => addressOf(typed)).toThrow("Please pick your country from the address suggestions");
  });

  test("keeps what a search result doesn't name, and everything when it can't be read", () => {
    const form = { ...emptyAddress, ...address, line2: "Flat 4" };
    const selected = '{"line1":"1 New Road","city":null}';
    expect(withSelectedAddress(form, selected)).toEqual({ ...form, line1: "1 New Road", city: "" });
    expect(withSelectedAddress(form, "{")).toBe(form);
  });
});

test("an application grows from nothing past a refusal to pending, with the selfie sent as a form", async () => {
  const { person, evm } = await signIn(sandbox, "bo");
  expect(await service.getUserApplication()).toBeNull();

  const fields = { ...forms, email: person.email, walletAddress: evm };
  await service.updateUserApplication({ ...fields, commitToVevozavo: false });

  const wrong = { phoneNumber: "0000000", commitToVevozavo: true };
  expect((await service.updateUserApplication(wrong)).metadata).toEqual({
    commitToVevozavo: { status: 422, error: "Phone invalid" },
  });
  // Documents would be refused now, so the next try must submit once more.
  const declined = (await service.getUserApplication())!;
  expect(resumeRouteOf(declined)).toBe("/card-application/identity-verification");

  await service.updateUserApplication({ ...fields, commitToVevozavo: false });
  const committed = await service.updateUserApplication({ commitToVevozavo: true });
  expect(committed.metadata).toEqual({ commitToVevozavo: { status: 200 } });
  expect(getProgress(committed)).toBe("submitted");

  const folder = await mkdtemp(join(tmpdir(), "selfie-"));
  await writeFile(join(folder, "picture"), Buffer.alloc(300, 255));
  const texts = { name: "identity-selfie", type: "selfie", side: "front" } as const;
  const uri = pathToFileURL(join(folder, "picture")).href;
  await service.uploadDocument({ ...texts, uri, fileType: "image/png", countryCode: "" });
  await rm(folder, { recursive: true });

  const [upload] = sandbox.world.use(applications).uploadsOf(person);
  expect([upload?.fields, upload?.size]).toEqual([texts, 300]);
  expect(await service.getUserApplication()).toMatchObject({ applicationStatus: "pending" });
});
