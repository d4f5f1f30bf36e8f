import { ScrollView } from "react-native";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { toast } from "@/ui/toast/toast";

const long = "The network didn't answer, so nothing was sent and your money is where it was before";

const cases: Record<string, () => void> = {
  Success: () => toast.success("Address saved", "You can send to it right away"),
  "Success, one line": () => toast.success("Address saved"),
  "Success, long": () => toast.success(long, long),
  Error: () => toast.error("Payment failed", "No money has moved."),
  Info: () => toast.info("Copied!", "", "bottom"),
  "Info, two lines": () => toast.info("Copied!", "The clipboard is emptied after 45 seconds"),
  "Info, long": () => toast.info(long, long, "bottom"),
  Celebration: () => toast.celebration("Saved $100.00", "Your first goal is reached"),
  "Vault unlocked": () => toast.vaultUnlock("Vault unlocked", "5 friends have joined"),
  "System success": () => toast.systemSuccess("Connected again"),
  "System error": () => toast.systemError("No connection", "bottom"),
  "System, long": () => toast.systemError(long),
  Chinese: () => toast.error("转账失败", "资金没有转出，请稍后重试。"),
};

export default function Toasts() {
  return (
    <ScrollView contentContainerClassName="gap-2 px-4 pb-32 pt-16">
      {Object.entries(cases).map(([name, show]) => (
        <Button key={name} variant="secondary" size="sm" onPress={show}>
          <Text>{name}</Text>
        </Button>
      ))}
    </ScrollView>
  );
}
