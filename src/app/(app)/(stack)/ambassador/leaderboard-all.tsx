export { FullReferralLeaderboardPage as default } from "@/features/ambassador/leaderboard/FullReferralLeaderboardPage";
