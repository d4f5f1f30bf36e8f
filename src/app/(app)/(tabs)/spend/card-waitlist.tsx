export { CardWaitlistScreen as default } from "@/features/card/waitlist/CardWaitlistScreen";
