export { ReferralLeaderboardScreen as default } from "@/features/ambassador/leaderboard/ReferralLeaderboardScreen";
