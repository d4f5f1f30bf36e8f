export { ReferredUsersPage as default } from "@/features/ambassador/dashboard/ReferredUsersPage";
