import { explainFailure } from "@/core/api/explainFailure";
import { toast } from "./toast";

/** Tells the user why a request has failed. `ownMessage` stands for whatever has no better words. */
export function toastFailure(failure: unknown, ownTitle: string, ownMessage = "") {
  const own = { title: ownTitle, message: ownMessage };
  const { type, title, message } = explainFailure(failure, own);
  toast[type](title, message);
}
