export { AmbassadorLeaderboardRoute as default } from "@/features/ambassador/leaderboard/ReferralLeaderboardScreen";
