import { useMemo, type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import type { Read } from "@/core/reads";
import { PagedList } from "@/ui/PagedList";
import { Separator } from "@/ui/Separator";
import { ThemedText } from "@/ui/ThemedText";
import { LoadingNotice } from "../LoadingNotice";
import type { DeviceContact, FriendEntry } from "./model";

interface Section<Person> {
  title: string;
  people: Person[] | undefined;
  render: (person: Person) => ReactNode;
}

type Kind = "friend" | "contact";

/** A section's heading has no index. */
interface Row {
  kind: Kind;
  key: string;
  index?: number;
}

/** Unknown people leave a heading without a number. */
const rowsOf = (kind: Kind, people: { id: string }[] | undefined): Row[] =>
  people?.length === 0
    ? []
    : [
        { kind, key: kind },
        ...(people ?? []).map(({ id }, index) => ({ kind, key: `${kind}:${id}`, index })),
      ];

interface PeopleListProps {
  friends: Omit<Section<FriendEntry>, "people"> & { read: Read<FriendEntry[]> };
  contacts: Section<DeviceContact> & { people: DeviceContact[]; isLoading: boolean };
  /** Shown in place of `empty` while either list loads. */
  loadingText: string;
  onRefresh: () => unknown;
  empty: ReactNode;
  header?: ReactNode;
  footer?: ReactNode;
  bottomPadding: number;
}

/** Friends and then contacts, each on a white card. Only the rows on screen are mounted. */
export function PeopleList({
  friends,
  contacts,
  loadingText,
  onRefresh,
  bottomPadding,
  ...parts
}: PeopleListProps) {
  const { data: people, isError } = friends.read;
  const rows = useMemo(() => {
    const others = rowsOf("contact", contacts.people);
    return people || others.length > 0 ? [...rowsOf("friend", people), ...others] : [];
  }, [people, contacts.people]);
  const isLoading = people === undefined || contacts.isLoading;
  return (
    <PagedList
      query={{
        data: isLoading ? undefined : rows,
        isLoading,
        isError,
        refetch: onRefresh,
      }}
      items={rows}
      keyExtractor={({ key }) => key}
      getItemType={({ kind, index }) => (index === undefined ? "heading" : kind)}
      renderItem={({ kind, index }) =>
        kind === "friend" ? (
          <SectionRow section={{ ...friends, people }} index={index} />
        ) : (
          <SectionRow section={contacts} index={index} />
        )
      }
      gap={0}
      skeleton={<LoadingNotice text={loadingText} />}
      contentContainerStyle={{ paddingBottom: bottomPadding }}
      {...parts}
    />
  );
}

interface SectionRowProps<Person> {
  section: Section<Person>;
  index: number | undefined;
}

function SectionRow<Person>({
  section: { title, people, render },
  index,
}: SectionRowProps<Person>) {
  if (index === undefined) {
    return (
      <ThemedText role="heading" type="Body/SM/Semi-bold" className="pb-2 pt-4 text-neutral-700">
        {`${title} · ${people?.length ?? "--"}`}
      </ThemedText>
    );
  }
  const person = people?.[index];
  const isLast = index + 1 === people?.length;
  return (
    <View
      className={cn(
        "bg-white px-4",
        index === 0 && "rounded-t-2xl pt-1",
        isLast && "rounded-b-2xl pb-1",
      )}
    >
      {person && render(person)}
      {!isLast && <Separator className="bg-neutral-200" />}
    </View>
  );
}
