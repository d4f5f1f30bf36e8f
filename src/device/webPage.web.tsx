import { useImperativeHandle, useState } from "react";
import type { WebPageProps } from "./webPage";

/** A frame of another origin reports no navigation, so none of the events fire in the browser. */
export function WebPage({ url, label, ref }: WebPageProps) {
  const [reloads, setReloads] = useState(0);
  useImperativeHandle(ref, () => ({ goBack() {}, reload: () => setReloads(reloads + 1) }));
  return <iframe key={reloads} title={label} src={url} style={{ flex: 1, border: 0 }} />;
}
