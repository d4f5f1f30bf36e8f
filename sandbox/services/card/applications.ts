import { randomUUID } from "node:crypto";
import { day } from "../../clock";
import { walletOf } from "../../keys";
import { multipartOf } from "../../multipart";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import { checkFields, complaintAbout, notAllowedCountries, sampleFields } from "./applicationRules";
import { allCountries } from "./wishList";

export const decisions = [
  "approved",
  "denied",
  "needsInformation",
  "needsVerification",
  "manualReview",
  "locked",
  "canceled",
  "pending",
] as const;

interface Application extends Record<string, unknown> {
  userId: string;
  createdAt: string;
  uploadedDocuments: string[];
  vevozavoUserId?: string;
  applicationStatus?: (typeof decisions)[number] | "initiated";
  applicationReason?: string | undefined;
}

const MAX_UPLOAD_BYTES = 20 * 1024 * 1024;

/** Ann holds a card from the start; nobody else has applied. */
export const isSeededHolder = (world: World, { id }: Person) => id === world.people[0]?.id;

/** Card applications, and the card platform's review of them. */
const service = (world: World) => {
  const applications = new Map<string, Application>();
  const uploads: { userId: string; fields: Record<string, string>; size: number }[] = [];
  const daysAgo = (days: number) => new Date(world.clock.now() - days * day).toISOString();

  const completed = (person: Person, createdAt: string): Application => ({
    ...sampleFields,
    userId: person.id,
    firstName: person.firstName,
    lastName: person.lastName,
    email: person.email,
    walletAddress: walletOf(person.id).ethereum.address,
    vevozavoUserId: randomUUID(),
    uploadedDocuments: ["passport-front", "selfie-front"],
    createdAt,
  });

  function applicationOf(person: Person) {
    if (!applications.has(person.id) && isSeededHolder(world, person)) {
      applications.set(person.id, {
        ...completed(person, daysAgo(110)),
        applicationStatus: "approved",
      });
    }
    return applications.get(person.id);
  }

  /** Sets fields without checking them; the first update starts the application. */
  function update(person: Person, fields: Partial<Application>) {
    const started = { userId: person.id, createdAt: daysAgo(0), uploadedDocuments: [] };
    const application: Application = { ...(applicationOf(person) ?? started), ...fields };
    applications.set(person.id, application);
    return application;
  }

  /** The card platform's decision. For somebody who has not submitted yet, the forms are filled in. */
  function decide(person: Person, status: (typeof decisions)[number], reason?: string) {
    if (!applicationOf(person)?.vevozavoUserId) update(person, completed(person, daysAgo(0)));
    update(person, { applicationStatus: status, applicationReason: reason });
  }

  const shown = (application: Application, { headers }: Call) => ({
    ...application,
    ...(application.vevozavoUserId && {
      applicationCompletionLinkUrl: `http://${headers.host}/site/card-verification`,
      applicationCompletionLinkUserId: application.vevozavoUserId,
    }),
  });

  function commit(person: Person, application: Application) {
    const error = complaintAbout(application);
    if (error) return { status: 422, error };
    if (!application.vevozavoUserId) {
      update(person, { vevozavoUserId: randomUUID(), applicationStatus: "initiated" });
    }
    return { status: 200 };
  }

  const listOf = (codes: string[]) => (call: Call) => {
    signedIn(world, call);
    return ok({ countries: codes });
  };

  return {
    applicationOf,
    update,
    decide,
    /** The text parts of each upload, and the size of its file. */
    uploadsOf: (person: Person) => uploads.filter(({ userId }) => userId === person.id),

    routes: {
      "GET /backend/vevozavo/users": (call: Call) => {
        const application = applicationOf(signedIn(world, call));
        if (!application) throw new Refusal(404, "Application not found");
        return ok(shown(application, call));
      },

      "PATCH /backend/vevozavo/users": (call: Call) => {
        const person = signedIn(world, call);
        const { commitToVevozavo, ...fields } = call.body ?? {};
        if (typeof commitToVevozavo !== "boolean") {
          throw new Refusal(400, "commitToVevozavo must be a boolean");
        }
        checkFields(fields);
        if (commitToVevozavo && !applicationOf(person)) {
          throw new Refusal(404, "Application not found");
        }
        const saved = update(person, fields);
        const metadata = commitToVevozavo ? { commitToVevozavo: commit(person, saved) } : undefined;
        return ok({ ...shown(applicationOf(person)!, call), metadata });
      },

      "PUT /backend/vevozavo/users/upload_document": (call: Call) => {
        const person = signedIn(world, call);
        const application = applicationOf(person);
        if (!application?.vevozavoUserId) throw new Refusal(400, "Submit the application first");
        const [file, ...parts] = multipartOf(call);
        const fields = Object.fromEntries(parts.map(({ name, text }) => [name, text]));
        const { type = "", side = "" } = fields;
        if (file?.name !== "document" || !file.contentType?.startsWith("image/")) {
          throw new Refusal(400, "document must be a picture");
        }
        const size = file.bytes.length;
        if (size === 0 || size > MAX_UPLOAD_BYTES) throw new Refusal(413, "At most 20 MiB");
        if (!/^(passport|idCard|selfie)$/.test(type) || !/^(front|back)$/.test(side)) {
          throw new Refusal(400, "type or side is not valid");
        }
        uploads.push({ userId: person.id, fields, size });
        const isLast = type === "selfie" && application.applicationStatus === "initiated";
        update(person, {
          uploadedDocuments: [...application.uploadedDocuments, `${type}-${side}`],
          ...(isLast && { applicationStatus: "pending" }),
        });
        return ok();
      },

      "GET /backend/vevozavo/kyc/not-allowed-countries": listOf(notAllowedCountries),
      "GET /backend/vevozavo/kyc/allowed-countries": listOf(
        allCountries.map(({ code }) => code).filter((code) => !notAllowedCountries.includes(code)),
      ),
    },
  };
};

export default service;
