/** A page can open a mail, but not attach anything to it. */
export async function composeMail() {
  throw new Error("A browser can't send log files.");
}
