import { useState } from "react";
import { View } from "react-native";
import {
  normalizeDisplayCardCount,
  SUPPORTED_DISPLAY_CARD_COUNTS,
} from "@/features/fridaydraw/model";
import { Button } from "@/ui/Button";
import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { attempt } from "../kit/alerts";
import { SelectField, TextField } from "../kit/fields";
import { Columns, Note, Panel } from "../kit/layout";
import { useChoose } from "../kit/useChoose";
import { useDisplaySeries, useSetDisplaySeries } from "./queries";
import type { DisplaySeriesInput } from "./service";

const getDisplayCardCountLabel = (count: number) => `${count} card${count === 1 ? "" : "s"}`;

/** Which series the users' screens show, and as how many cards. */
export function DisplaySeriesConfig() {
  const series = useDisplaySeries().data;
  const [isEditing, setEditing] = useState(false);

  return (
    <Panel title="Display Series">
      {isEditing && series ? (
        <SeriesEditor series={series} onDone={() => setEditing(false)} />
      ) : (
        <View className="flex-row items-center gap-3">
          <View className="flex-1 gap-0.5">
            <ThemedText numberOfLines={1} className="text-neutral-900">
              {series ? series.orgType || "(not set)" : "--"}
            </ThemedText>
            <Note>{series ? getDisplayCardCountLabel(series.displayCardCount) : "--"}</Note>
          </View>
          {/* Saving a series that was never read would unset it for every user. */}
          <Button variant="outline" size="sm" disabled={!series} onPress={() => setEditing(true)}>
            <Text>Edit</Text>
          </Button>
        </View>
      )}
    </Panel>
  );
}

function SeriesEditor({ series, onDone }: { series: DisplaySeriesInput; onDone: () => void }) {
  const save = useSetDisplaySeries();
  const choose = useChoose();
  const [name, setName] = useState(series.orgType ?? "");
  const [count, setCount] = useState(series.displayCardCount);

  const chooseCount = () =>
    choose(SUPPORTED_DISPLAY_CARD_COUNTS.map(getDisplayCardCountLabel), (index) =>
      setCount(normalizeDisplayCardCount(SUPPORTED_DISPLAY_CARD_COUNTS[index])),
    );
  const submit = () =>
    attempt("Failed to set display series", () =>
      save.mutateAsync({ orgType: name || null, displayCardCount: count }).then(onDone),
    );

  return (
    <>
      <TextField
        label="Series name"
        hideLabel
        placeholder="FRIDAY_DRAW_SERIES"
        value={name}
        onChangeText={setName}
      />
      <SelectField
        label="Card count"
        hideLabel
        value={getDisplayCardCountLabel(count)}
        onPress={chooseCount}
      />
      <Columns>
        <LoaderButton size="sm" loading={save.isPending} onPress={submit}>
          <Text>Save</Text>
        </LoaderButton>
        <Button variant="outline" size="sm" onPress={onDone}>
          <Text>Cancel</Text>
        </Button>
      </Columns>
    </>
  );
}
