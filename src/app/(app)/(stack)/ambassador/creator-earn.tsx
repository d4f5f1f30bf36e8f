export { CreatorEarnPage as default } from "@/features/ambassador/creatorEarn/CreatorEarnPage";
