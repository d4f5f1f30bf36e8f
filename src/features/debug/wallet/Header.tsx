import { router } from "expo-router";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { useLogout } from "@/shell/useLogout";
import { Avatar } from "@/ui/Avatar";
import { GoBackButton } from "@/ui/GoBackButton";
import { Title } from "../widgets";
import { Menu } from "./Menu";

export function Header({ className }: { className?: string }) {
  const { t } = useTranslation("header");
  return (
    <View className={cn("h-14 flex-row items-center justify-between px-4", className)}>
      <GoBackButton />
      <Title>{t("demoWallet")}</Title>
      <Account />
    </View>
  );
}

function Account() {
  const { t } = useTranslation("header");
  const logout = useLogout();
  const { top } = useSafeAreaInsets();
  return (
    <Menu
      variant="ghost"
      aria-label={t("accountAvatar")}
      className="size-11 rounded-full bg-white"
      place={{ top: top + 62, right: 21 }}
      items={[
        [t("settings"), () => router.push("/settings")],
        [t("logout"), () => void logout()],
      ]}
    >
      <Avatar />
    </Menu>
  );
}
