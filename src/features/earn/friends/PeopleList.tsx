import { useMemo, type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { PagedList } from "@/ui/PagedList";
import { Separator } from "@/ui/Separator";
import { ThemedText } from "@/ui/ThemedText";
import { LoadingNotice } from "../LoadingNotice";
import type { DeviceContact, FriendEntry } from "./model";

interface Section<Person> {
  title: string;
  people: Person[];
  render: (person: Person) => ReactNode;
}

type Kind = "friend" | "contact";

/** A section's heading has no index. */
interface Row {
  kind: Kind;
  key: string;
  index?: number;
}

const rowsOf = (kind: Kind, people: { id: string }[]): Row[] =>
  people.length === 0
    ? []
    : [
        { kind, key: kind },
        ...people.map(({ id }, index) => ({ kind, key: `${kind}:${id}`, index })),
      ];

interface PeopleListProps {
  friends: Section<FriendEntry>;
  contacts: Section<DeviceContact>;
  /** Shown in place of `empty` while either list loads. */
  loadingText: string | false;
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
  const rows = useMemo(
    () => [...rowsOf("friend", friends.people), ...rowsOf("contact", contacts.people)],
    [friends.people, contacts.people],
  );
  return (
    <PagedList
      query={{
        data: loadingText === false ? rows : undefined,
        isLoading: loadingText !== false,
        isError: false,
        refetch: onRefresh,
      }}
      items={rows}
      keyExtractor={({ key }) => key}
      getItemType={({ kind, index }) => (index === undefined ? "heading" : kind)}
      renderItem={({ kind, index }) =>
        kind === "friend" ? (
          <SectionRow section={friends} index={index} />
        ) : (
          <SectionRow section={contacts} index={index} />
        )
      }
      gap={0}
      skeleton={<LoadingNotice text={loadingText || ""} />}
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
        {`${title} · ${people.length}`}
      </ThemedText>
    );
  }
  const person = people[index];
  const isLast = index === people.length - 1;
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
