import { useState } from "react";
import { ScrollView, View } from "react-native";
import { queryClient } from "@/core/queryClient";
import { CloseButton } from "@/ui/CloseButton";
import { HeaderActions } from "@/ui/HeaderActions";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { ThemedText } from "@/ui/ThemedText";

// The cache is seeded, so that this page needs no backend.
queryClient.setQueryData(["get", "/v1/users/profile/me"], { data: { username: "bob" } });

export default function Headers() {
  const [presses, setPresses] = useState(0);
  const press = () => setPresses(presses + 1);
  return (
    <ScrollView className="bg-neutral-100" contentContainerClassName="gap-4">
      <NavigationHeader />
      <NavigationHeader onPress={press}>
        <ThemedText type="Heading/XSM/Semi-bold" className="flex-1">
          Closed {presses} times
        </ThemedText>
      </NavigationHeader>
      <NavigationHeader type="back" />
      <NavigationHeader type="back" onPress={press}>
        <ThemedText type="Heading/XSM/Semi-bold" numberOfLines={1} className="flex-1">
          提现到钱包，标题很长很长，长到放不下的时候就省略
        </ThemedText>
        <CloseButton onPress={press} />
      </NavigationHeader>
      <View className="flex-row items-center justify-between px-4">
        <ThemedText type="Heading/SM/Semi-bold">Home</ThemedText>
        <HeaderActions showWallet showNotifications unreadNotificationsCount={3} />
      </View>
      <View className="flex-row items-center justify-between px-4">
        <ThemedText type="Heading/SM/Semi-bold">Earn</ThemedText>
        <HeaderActions showNotifications />
      </View>
      <View className="flex-row items-center justify-between px-4">
        <ThemedText type="Heading/SM/Semi-bold">Play</ThemedText>
        <HeaderActions />
      </View>
    </ScrollView>
  );
}
