import { useEffect, type ReactNode } from "react";
import { Inert } from "../Inert";
import { Loading } from "./Loading";
import { LoadingScreen } from "./LoadingScreen";
import { useLoadingScreen } from "./useLoadingScreen";

/** Hosts the one loading overlay that `Loading` shows above every screen. */
export function GlobalLoadingProvider({ children }: { children: ReactNode }) {
  const { visible, message, show, hide, updateMessage } = useLoadingScreen();
  useEffect(() => Loading.register(show, hide, updateMessage), [show, hide, updateMessage]);
  return (
    <>
      <Inert when={visible}>{children}</Inert>
      <LoadingScreen visible={visible} message={message} />
    </>
  );
}
