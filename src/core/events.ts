type Handler<Payload> = (payload: Payload) => void;
type Handlers<Events> = Map<keyof Events, Handler<never>[]>;
type PayloadOf<Payload> = undefined extends Payload ? [payload?: Payload] : [payload: Payload];

/** A typed event emitter. `Events` maps event names to their payloads. */
export function createEmitter<Events>() {
  /** Clearing it removes every handler of every event. */
  const all: Handlers<Events> = new Map();
  return {
    all,
    on<Name extends keyof Events>(name: Name, handler: Handler<Events[Name]>) {
      all.set(name, [...(all.get(name) ?? []), handler]);
    },
    /** Removes one registration of the handler, or all handlers of the event if none is given. */
    off<Name extends keyof Events>(name: Name, handler?: Handler<Events[Name]>) {
      const handlers = all.get(name) ?? [];
      const at = handler ? handlers.indexOf(handler) : -1;
      if (!handler) all.delete(name);
      else if (at >= 0) {
        all.set(
          name,
          handlers.filter((_, index) => index !== at),
        );
      }
    },
    /** Calls the handlers synchronously, in order. A handler's exception reaches the caller. */
    emit<Name extends keyof Events>(name: Name, ...[payload]: PayloadOf<Events[Name]>) {
      // The lists are immutable, so handlers can be added and removed during an emit.
      for (const handler of all.get(name) ?? []) (handler as Handler<unknown>)(payload);
    },
  };
}

export const COMMON_EVENTS = {
  AuthError: "AUTH_ERROR",
  ServerError: "SERVER_ERROR",
  MaintenanceDetected: "MAINTENANCE_DETECTED",
  MaintenanceCleared: "MAINTENANCE_CLEARED",
  SignupSuccess: "SIGNUP_SUCCESS",
  SignupFailed: "SIGNUP_FAILED",
  ShowModal: "SHOW_MODAL",
  HideModal: "HIDE_MODAL",
  ShowToast: "SHOW_TOAST",
  HideToast: "HIDE_TOAST",
  ShowBottomSheet: "SHOW_BOTTOM_SHEET",
  HideBottomSheet: "HIDE_BOTTOM_SHEET",
} as const;

export const MODAL_EVENTS = {
  ShowError: "MODAL_SHOW_ERROR",
  ShowSuccess: "MODAL_SHOW_SUCCESS",
  ShowConfirm: "MODAL_SHOW_CONFIRM",
  ShowBottomSheet: "MODAL_SHOW_BOTTOM_SHEET",
  ShowAlert: "MODAL_SHOW_ALERT",
  ShowSyncContacts: "MODAL_SHOW_SYNC_CONTACTS",
  HideAll: "MODAL_HIDE_ALL",
  HideTop: "MODAL_HIDE_TOP",
} as const;

/** Events of the task manager's own emitter. */
export const TASK_EVENTS = {
  AppLaunched: "APP_LAUNCHED",
  AppForeground: "APP_FOREGROUND",
  AppBackground: "APP_BACKGROUND",
  ProfileUpdate: "PROFILE_UPDATE",
  AvatarUpload: "AVATAR_UPLOAD",
  UserLogin: "USER_LOGIN",
  UserLogout: "USER_LOGOUT",
  NotificationPermissionGranted: "NOTIFICATION_PERMISSION_GRANTED",
  ContactsPermissionGranted: "CONTACTS_PERMISSION_GRANTED",
  ContentShared: "CONTENT_SHARED",
  SocialPlatformConnected: "SOCIAL_PLATFORM_CONNECTED",
  TaskCompleted: "TASK_COMPLETED",
  TaskProgressUpdated: "TASK_PROGRESS_UPDATED",
  TaskActionTriggered: "TASK_ACTION_TRIGGERED",
  TaskFailed: "TASK_FAILED",
  DownloadAppCompleted: "DOWNLOAD_APP_COMPLETED",
  SetupProfileCompleted: "SETUP_PROFILE_COMPLETED",
  EnableNotificationsCompleted: "ENABLE_NOTIFICATIONS_COMPLETED",
  SocialShareCompleted: "SOCIAL_SHARE_COMPLETED",
  DailyCheckinCompleted: "DAILY_CHECKIN_COMPLETED",
} as const;

type CommonEvent = (typeof COMMON_EVENTS)[keyof typeof COMMON_EVENTS];

/** The app-wide emitter. Its events have no payload. */
export const emitter = createEmitter<Record<CommonEvent, undefined>>();
