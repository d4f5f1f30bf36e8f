import type { ReactNode } from "react";

export const PushNotificationProvider = ({ children }: { children: ReactNode }) => children;
