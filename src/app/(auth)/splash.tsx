export { SplashScreen as default } from "@/shell/signIn/SplashScreen";
