import { TASK_ICON_URL, X_BASE_URL, X_LINK } from "@/core/constants";

export interface FriendHelpTask {
  id: string;
  name: string;
  description: string;
  points: number;
  image: string;
  action: { type: "NAVIGATE" | "EXTERNAL"; payload: { url: string }; buttonText: string };
}

/** What a user can do to help with a friend's vault. */
export const FRIENDS_HELP_TASKS: FriendHelpTask[] = [
  {
    id: "referrer-signup-campaign",
    name: "Refer Friends Campaign",
    description: "Earn points for every friend you invite!",
    points: 2500,
    image: TASK_ICON_URL,
    action: {
      type: "NAVIGATE",
      payload: { url: "/earn/invite-friends" },
      buttonText: "Refer Friends Campaign",
    },
  },
  {
    id: "follow-x-campaign",
    name: "Follow on X (Twitter)",
    description: "Follow us on X (Twitter) for points!",
    points: 200,
    image: TASK_ICON_URL,
    action: { type: "EXTERNAL", payload: { url: X_LINK }, buttonText: "Follow on X (Twitter)" },
  },
  {
    id: "post-tweet-campaign",
    name: "Post Tweet",
    description: "Share about us on X (Twitter)",
    points: 200,
    image: TASK_ICON_URL,
    action: {
      type: "EXTERNAL",
      payload: { url: `${X_BASE_URL}/intent/post?text=Your%20custom%20tweet%20content` },
      buttonText: "Post Tweet",
    },
  },
];
