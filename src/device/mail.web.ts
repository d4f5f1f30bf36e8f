/** A browser can't attach files to a mail. */
export async function composeMail() {
  throw new Error("A browser can't send log files.");
}
