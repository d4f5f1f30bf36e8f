export { reportCrash, startCrashReports, withCrashReports } from "./crashReports.web";
