export const noticeTypes = [
  "GENERAL",
  "POINTS",
  "REFERRAL",
  "TASK",
  "SYSTEM",
  "ACHIEVEMENT",
  "AUTHENTICATION",
] as const;

export interface Notice {
  type: (typeof noticeTypes)[number];
  title: string;
  message: string;
  metadata?: Record<string, unknown>;
}

export interface NotificationRecord extends Notice {
  id: string;
  isRead: boolean;
  createdAt: string;
}
