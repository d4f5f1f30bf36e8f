export { FullReferralLeaderboardScreen as default } from "@/features/ambassador/leaderboard/FullReferralLeaderboardPage";
