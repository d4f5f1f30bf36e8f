export { ReferrerScreen as default } from "@/features/ambassador/referrer/ReferrerBindingPage";
