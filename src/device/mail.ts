import * as MailComposer from "expo-mail-composer";
import { Linking } from "react-native";

export interface Mail {
  recipient: string;
  subject: string;
  body: string;
  /** Paths of files on the device, without a scheme. */
  attachments: string[];
  /** Replaces the body where the mail app takes no attachments. */
  bodyAlone: string;
}

/** Opens a mail app with a draft. Rejects when the device has none. */
export async function composeMail(mail: Mail): Promise<void> {
  const { recipient, subject, body, attachments, bodyAlone } = mail;
  if (!(await MailComposer.isAvailableAsync())) {
    // An iPhone attaches files only in Apple's own Mail. Without an account there, people use another app.
    const query = `subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(bodyAlone)}`;
    await Linking.openURL(`mailto:${recipient}?${query}`);
    return;
  }
  await MailComposer.composeAsync({
    recipients: [recipient],
    subject,
    body,
    attachments: attachments.map((path) => `file://${path}`),
  });
}
