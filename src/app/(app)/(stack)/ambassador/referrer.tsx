export { ReferrerBindingPage as default } from "@/features/ambassador/referrer/ReferrerBindingPage";
