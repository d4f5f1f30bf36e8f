import { Link, useSitemap } from "expo-router";
import { Pressable } from "@/ui/Pressable";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { SettingRight } from "@/ui/icons/settingRight";

/** Links to every page in this folder, as listed by expo-router. */
export default function Index() {
  const pages = (useSitemap()?.children ?? []).filter((page) => !page.isInternal);
  return (
    <SafeArea className="bg-neutral-100">
      <ThemedText type="Heading/MD/Semi-bold" role="heading" className="px-4 pb-4 pt-6">
        Widgets
      </ThemedText>
      {pages
        .map((page) => page.contextKey.replace(/^\.\/|\.tsx$/g, ""))
        .filter((name) => name !== "index")
        .sort()
        .map((name) => (
          <Link key={name} href={`/${name}` as "/"} asChild>
            <Pressable className="mx-4 mb-3 h-14 flex-row items-center justify-between rounded-2xl bg-white px-4 active:opacity-80">
              <ThemedText type="Body/MD/Semi-bold" className="capitalize">
                {name}
              </ThemedText>
              <SettingRight className="size-4 text-neutral-600" />
            </Pressable>
          </Link>
        ))}
    </SafeArea>
  );
}
