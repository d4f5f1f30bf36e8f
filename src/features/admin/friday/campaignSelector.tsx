import { useCallback, useState } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { formatRelativeDateTime } from "@/i18n/dates";
import { Check } from "@/ui/icons/check";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { Loaded } from "@/ui/Loaded";
import { Spinner } from "@/ui/Spinner";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { PageAction } from "../kit/AdminPage";
import { Note } from "../kit/layout";
import { StatusBadge } from "../kit/StatusBadge";
import { useSiblingCampaigns, type Sibling } from "./queries";

export interface CampaignChoice {
  multiSelect: boolean;
  selectedIds: string[];
  onSelect: (ids: string[]) => void;
}

const safeFormatDateTime = (text: string) =>
  Number.isNaN(Date.parse(text)) ? text : formatRelativeDateTime(text);

function CampaignSelectorContent({
  campaign,
  multiSelect,
  selectedIds,
  onSelect,
  onDismiss,
}: CampaignChoice & { campaign: Sibling; onDismiss: () => void }) {
  const siblings = useSiblingCampaigns(campaign);
  const [selection, setSelection] = useState(selectedIds);

  function finish(ids: string[]) {
    onSelect(ids);
    onDismiss();
  }

  function press(id: string) {
    if (!multiSelect) return finish([id]);
    setSelection((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));
  }

  return (
    <View className="gap-1">
      <Loaded
        read={siblings}
        loading={<Spinner className="py-8" />}
        none={<Note className="py-8 text-center">No series campaigns found</Note>}
      >
        {(campaigns) =>
          campaigns.map(({ id, name, status, startAt }) => {
            const isSelected = selection.includes(id);
            return (
              <Pressable
                key={id}
                role={multiSelect ? "checkbox" : "radio"}
                aria-checked={isSelected}
                onPress={() => press(id)}
                className="flex-row items-center gap-3 py-3 active:opacity-70"
              >
                <View className="flex-1 gap-1">
                  <View className="flex-row items-center gap-2">
                    <ThemedText
                      type="Body/MD/Semi-bold"
                      numberOfLines={1}
                      className={cn("shrink", isSelected ? "text-primary-500" : "text-neutral-900")}
                    >
                      {name}
                    </ThemedText>
                    <StatusBadge status={status} />
                  </View>
                  <Note>{safeFormatDateTime(startAt)}</Note>
                </View>
                {isSelected && <Check className="size-5 text-primary-500" />}
              </Pressable>
            );
          })
        }
      </Loaded>
      {multiSelect && (
        <SheetFooter>
          <PageAction label={`Confirm (${selection.length})`} onPress={() => finish(selection)} />
        </SheetFooter>
      )}
    </View>
  );
}

export function useShowCampaignSelector(campaign: Sibling) {
  const { showBottomSheet } = useGlobalModal();
  return useCallback(
    (choice: CampaignChoice) =>
      void showBottomSheet({
        title: choice.multiSelect ? "Select Campaigns" : "Select Campaign",
        component: CampaignSelectorContent,
        props: { campaign, ...choice },
        options: {
          snapPoints: ["90%"],
          initialSnapIndex: 0,
          enablePanDownToClose: true,
          enableDynamicSizing: true,
          showHandle: false,
        },
      }),
    [campaign, showBottomSheet],
  );
}
