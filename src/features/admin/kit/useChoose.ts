import { useChoiceSheet } from "@/ui/useChoiceSheet";

/** Returns a function that offers some labels and "Cancel" in a sheet. */
export function useChoose() {
  const choose = useChoiceSheet();
  return (options: string[], onChoose: (index: number) => void) =>
    choose({ options, cancel: "Cancel" }, onChoose);
}
