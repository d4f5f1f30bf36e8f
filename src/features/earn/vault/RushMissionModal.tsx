import { useEffect, useState } from "react";
import { View } from "react-native";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/modal/Sheet";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { SheetLayer } from "@/ui/modal/SheetLayer";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { VaultPicture } from "../illustrations/vaults";
import { useSheetClosing } from "../useSheetClosing";
import { CountdownPill, RewardRow } from "./badges";
import { useVaultMission } from "./useVaultMission";

interface RushMissionModalProps {
  /** Turning true opens the sheet. Turning false doesn't close it: the sheet closes itself. */
  visible: boolean;
  onClose: () => void;
  onActivate: () => unknown;
  loading?: boolean | undefined;
  missionData?: { title: string; description: string } | undefined;
}

const defaultTexts = {
  title: "Activate your rewards vault",
  description:
    "The clock's ticking! Invite your crew, complete tasks and break open the vault to earn big rewards!",
};

export function RushMissionModal({ visible, onClose, ...props }: RushMissionModalProps) {
  const [isOpen, setIsOpen] = useState(false);
  useEffect(() => {
    if (visible) setIsOpen(true);
  }, [visible]);
  if (!isOpen) return null;

  const finish = () => {
    setIsOpen(false);
    onClose();
  };
  return <MissionSheet {...props} onClose={finish} />;
}

function MissionSheet({
  onClose,
  onActivate,
  loading = false,
  missionData: { title, description } = defaultTexts,
}: Omit<RushMissionModalProps, "visible">) {
  const { sheet, close } = useSheetClosing(onClose);
  const reward = useVaultMission().currentStage?.reward;
  const activate = () => {
    void onActivate();
    close();
  };
  return (
    <SheetLayer onClose={close}>
      <Sheet
        ref={sheet}
        label={title}
        options={{ enableDynamicSizing: true, enablePanDownToClose: true }}
        onClose={close}
      >
        <View className="items-center gap-3 px-2 py-4">
          <VaultPicture stageIndex={0} size={128} />
          <View>
            <CountdownPill />
          </View>
          <ThemedText
            role="heading"
            type="Heading/SM/Semi-bold"
            className="text-center text-neutral-900"
          >
            {title}
          </ThemedText>
          <RewardRow usd={reward?.usd ?? "--"} points={`${reward?.points ?? "--"} pts`} />
          <ThemedText type="Body/SM/Regular" className="text-center leading-5 text-neutral-600">
            {description}
          </ThemedText>
        </View>
        <SheetFooter>
          <Button disabled={loading} onPress={activate}>
            <Text>Activate vault</Text>
          </Button>
        </SheetFooter>
      </Sheet>
    </SheetLayer>
  );
}
