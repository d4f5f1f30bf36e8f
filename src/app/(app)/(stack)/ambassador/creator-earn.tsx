export { CreatorEarnScreen as default } from "@/features/ambassador/creatorEarn/CreatorEarnPage";
