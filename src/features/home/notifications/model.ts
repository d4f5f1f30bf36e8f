export interface NotificationRecord {
  id: string;
  /** "GENERAL", "POINTS", "REFERRAL", "TASK", "SYSTEM", "ACHIEVEMENT", "AUTHENTICATION", or a newer one. */
  type?: string;
  title: string;
  message: string;
  isRead?: boolean;
  createdAt: string;
  metadata?: Record<string, unknown> | null;
}

export interface NotificationPage {
  data?: NotificationRecord[] | null;
  hasMore?: boolean;
  nextCursor?: string | null;
}

export enum NotificationType {
  TRANSFER = "transfer",
  REWARD = "reward",
  ACTIVITY = "activity",
  SYSTEM = "system",
}

export enum NotificationStatus {
  READ = "read",
  UNREAD = "unread",
}

export const NotificationTags = [
  { id: "1", value: "all", label: "All" },
  { id: "2", value: "rewards", label: "Rewards vault" },
] as const;

export type NotificationTag = (typeof NotificationTags)[number]["value"];

export interface NotificationViewItem {
  id: string;
  type: NotificationType;
  title: string;
  message: string;
  status: NotificationStatus;
  time: string;
  data: Record<string, unknown>;
}

const viewTypes = new Map<string | undefined, NotificationType>([
  ["POINTS", NotificationType.REWARD],
  ["ACHIEVEMENT", NotificationType.REWARD],
  ["REFERRAL", NotificationType.ACTIVITY],
  ["TASK", NotificationType.ACTIVITY],
]);

export const mapNotification = (record: NotificationRecord): NotificationViewItem => ({
  id: record.id,
  type: viewTypes.get(record.type) ?? NotificationType.SYSTEM,
  title: record.title,
  message: record.message,
  status: record.isRead ? NotificationStatus.READ : NotificationStatus.UNREAD,
  time: record.createdAt,
  data: record.metadata ?? {},
});

/** The backend may send null for a notification that it can't compose. */
const recordsOf = ({ data }: NotificationPage) =>
  Array.isArray(data) ? data.filter((record) => record !== null) : [];

export const notificationsOf = (pages: NotificationPage[] = []) =>
  pages.flatMap((page) => recordsOf(page).map(mapNotification));

export const markAsRead = (page: NotificationPage, isMarked: (id: string) => boolean) => ({
  ...page,
  data: recordsOf(page).map((record) =>
    isMarked(record.id) ? { ...record, isRead: true } : record,
  ),
});

export const filterByTag = (items: NotificationViewItem[], tag: NotificationTag) =>
  tag === "rewards" ? items.filter(({ type }) => type === NotificationType.REWARD) : items;

export const isUnread = ({ status }: NotificationViewItem) => status === NotificationStatus.UNREAD;
