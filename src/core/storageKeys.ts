/** The keys of the app's key-value store. */
export const AsyncStorageKey = {
  /** Legacy: read once, moved to the secure store and removed. */
  UserCredentials: "@zorvi/user_credentials",
  UserPreference: "@zorvi/user_preference",
  ReferralCode: "@zorvi/referral_code",
  LogLevel: "@zorvi/log_level",
  Temp: "@zorvi/temp",
  MultiChainPreference: "@zorvi/multichain_preference",
  DismissedPlanId: "@zorvi/dismissed_plan_id",
  OnramperPersist: "@zorvi/onramper_persist",
  CardPrefs: "@zorvi/card_prefs",
  HapticPrefs: "@zorvi/haptic_prefs",
  StatementPersist: "@zorvi/statement_persist",
  /** Analytics events that must arrive. They are kept after a sign-out. */
  DurableEvents: "@zorvi/durable_events",
  DeviceId: "@zorvi/device_id",
  /** What a user who signed up on this phone hasn't got yet. */
  DueToNewcomer: "@zorvi/due_to_newcomer",
  /** Tells when a copied recovery phrase has to leave the clipboard. */
  CopiedSecret: "@zorvi/copied_secret",
  /** The payment journal. It is kept after a sign-out. */
  StartedPayments: "@zorvi/started_payments",
  ClaimedPlans: "@zorvi/claimed_plans",
  UnansweredPlans: "@zorvi/unanswered_plans",
  ConfirmedPlans: "@zorvi/confirmed_plans",
  AwaitedBurn: "@zorvi/awaited_burn",
  NewestPlan: "@zorvi/newest_plan",
  /** A lucky draw that is funded but not active yet. It outlives the sign-out of its user. */
  PendingLuckyDraw: "@zorvi/pending_lucky_draw",
  OwnLuckyDrawDraft: "@zorvi/own_lucky_draw_draft",
  FormerLuckyDrawDrafts: "@zorvi/former_lucky_draw_drafts",
  /** Payouts to creators that are not completed yet. They are kept after a sign-out. */
  OpenPayouts: "@zorvi/open_payouts",
} as const;

/** The keys of the secure store that hold a session, or a sign-in that waits for its code. */
export const SecureStoreKey = {
  UserCredentials: "zorvi.user_credentials",
  KeySession: "zorvi.key_session.default",
  AwaitedCode: "zorvi.awaited_code",
} as const;
