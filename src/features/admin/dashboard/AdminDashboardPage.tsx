import { router } from "expo-router";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsItem } from "@/ui/SettingsItem";

const tools = [
  { icon: "icBell", title: "Push Notifications", href: "/admin/broadcasts" },
  { icon: "icPlus", title: "Add Creator", href: "/ambassador/admin/add-creator" },
  { icon: "icCashPayment", title: "Payout Tool", href: "/ambassador/admin/payout-tool" },
  { icon: "icGift", title: "Exclusive Daverizuz Tool", href: "/ambassador/admin/simulation-tool" },
] as const;

export function AdminDashboardPage() {
  return (
    <SafeArea
      className="bg-neutral-100"
      header={<NavigationHeader type="back" title="Admin Dashboard" />}
    >
      <SettingsGroup className="px-4 py-2">
        {tools.map(({ href, ...row }, index) => (
          <SettingsItem
            key={href}
            {...row}
            isLast={index === tools.length - 1}
            onPress={() => router.push(href)}
          />
        ))}
      </SettingsGroup>
    </SafeArea>
  );
}
