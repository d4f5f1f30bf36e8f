export { InviteCodePage as default } from "@/features/earn/referral/InviteCodePage";
