export { ReferredUsersScreen as default } from "@/features/ambassador/dashboard/ReferredUsersPage";
