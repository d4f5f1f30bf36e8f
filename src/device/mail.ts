import * as MailComposer from "expo-mail-composer";

export interface Mail {
  recipient: string;
  subject: string;
  body: string;
  /** Paths of files on the device, without a scheme. */
  attachments: string[];
}

/** Opens the mail composer with a draft. Rejects when the device has no mail app. */
export async function composeMail({ recipient, subject, body, attachments }: Mail): Promise<void> {
  if (!(await MailComposer.isAvailableAsync())) throw new Error("No mail account on this device.");
  await MailComposer.composeAsync({
    recipients: [recipient],
    subject,
    body,
    attachments: attachments.map((path) => `file://${path}`),
  });
}
