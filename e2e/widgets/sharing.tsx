import { useState } from "react";
import { ScrollView, View } from "react-native";
import { queryClient } from "@/core/queryClient";
import { SocialShareCompact } from "@/ui/SocialShareCompact";
import { ThemedText } from "@/ui/ThemedText";

// The cache is seeded, so that this page needs no backend.
queryClient.setQueryData(["get", "/v1/invitations/codes/me", {}], { data: { code: "7D4K2M9P" } });

export default function Sharing() {
  const [saves, setSaves] = useState(0);
  return (
    <ScrollView contentContainerClassName="gap-6 py-6">
      <SocialShareCompact customMessage="Pay me with Zorvi" customUrl="https://zorvi.example/p/1" />
      <View className="bg-neutral-900 py-6">
        <SocialShareCompact
          theme="dark"
          customMessage="我中奖了！"
          customUrl="https://zorvi.example/draw/1?a=b&c=d"
          onSave={() => setSaves(saves + 1)}
        />
      </View>
      <ThemedText className="text-center">Saved {saves} times</ThemedText>
      <SocialShareCompact />
    </ScrollView>
  );
}
