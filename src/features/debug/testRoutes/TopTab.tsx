import { useState } from "react";
import { View } from "react-native";
import { SceneMap, TabBar, TabView } from "react-native-tab-view";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";

const routes = [
  { key: "active", title: "Active" },
  { key: "closed", title: "Closed" },
];

const FirstRoute = () => <View className="flex-1 bg-[#ff4081]" />;
const SecondRoute = () => <View className="flex-1 bg-[#673ab7]" />;
const renderScene = SceneMap({ active: FirstRoute, closed: SecondRoute });

export function TopTab() {
  const [index, setIndex] = useState(0);
  return (
    <SafeArea
      scrollable={false}
      className="bg-background"
      header={<NavigationHeader type="back" />}
    >
      <TabView
        navigationState={{ index, routes }}
        onIndexChange={setIndex}
        renderScene={renderScene}
        renderTabBar={({ options = {}, ...props }) => (
          <TabBar
            {...props}
            options={options}
            style={{ backgroundColor: "white" }}
            indicatorStyle={{ backgroundColor: "#4ab30dee" }}
            tabStyle={{ backgroundColor: "#2125298a" }}
          />
        )}
      />
    </SafeArea>
  );
}
