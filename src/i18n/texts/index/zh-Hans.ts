// Written by `npm run texts`.
import account from "../account/zh-Hans.json";
import accountDetail from "../accountDetail/zh-Hans.json";
import accountEmail from "../accountEmail/zh-Hans.json";
import accountSec from "../accountSec/zh-Hans.json";
import accountSetup from "../accountSetup/zh-Hans.json";
import addMoney from "../addMoney/zh-Hans.json";
import ambassador from "../ambassador/zh-Hans.json";
import auth from "../auth/zh-Hans.json";
import authSuccess from "../authSuccess/zh-Hans.json";
import biometric from "../biometric/zh-Hans.json";
import cardActivation from "../cardActivation/zh-Hans.json";
import cardApplication from "../cardApplication/zh-Hans.json";
import cardWaitlist from "../cardWaitlist/zh-Hans.json";
import common from "../common/zh-Hans.json";
import controls from "../controls/zh-Hans.json";
import createLuckyDraw from "../createLuckyDraw/zh-Hans.json";
import dashboard from "../dashboard/zh-Hans.json";
import earn from "../earn/zh-Hans.json";
import filterModal from "../filterModal/zh-Hans.json";
import forceUpdate from "../forceUpdate/zh-Hans.json";
import fridayDraw from "../fridayDraw/zh-Hans.json";
import friendVaultMission from "../friendVaultMission/zh-Hans.json";
import friends from "../friends/zh-Hans.json";
import growth from "../growth/zh-Hans.json";
import header from "../header/zh-Hans.json";
import home from "../home/zh-Hans.json";
import importWallet from "../importWallet/zh-Hans.json";
import inviteCode from "../inviteCode/zh-Hans.json";
import inviteFriends from "../inviteFriends/zh-Hans.json";
import inviteFriendsScreen from "../inviteFriendsScreen/zh-Hans.json";
import luckDrawAllClaim from "../luckDrawAllClaim/zh-Hans.json";
import luckyDraw from "../luckyDraw/zh-Hans.json";
import luckyDrawClaim from "../luckyDrawClaim/zh-Hans.json";
import luckyDrawDetail from "../luckyDrawDetail/zh-Hans.json";
import luckyDrawExpired from "../luckyDrawExpired/zh-Hans.json";
import luckyDrawReveal from "../luckyDrawReveal/zh-Hans.json";
import luckyDrawScheduled from "../luckyDrawScheduled/zh-Hans.json";
import luckyDrawSuccess from "../luckyDrawSuccess/zh-Hans.json";
import maintenance from "../maintenance/zh-Hans.json";
import menu from "../menu/zh-Hans.json";
import modals from "../modals/zh-Hans.json";
import notFound from "../notFound/zh-Hans.json";
import notifications from "../notifications/zh-Hans.json";
import onramper from "../onramper/zh-Hans.json";
import otaUpdate from "../otaUpdate/zh-Hans.json";
import othersLuckyDraw from "../othersLuckyDraw/zh-Hans.json";
import otp from "../otp/zh-Hans.json";
import p2pTransfer from "../p2pTransfer/zh-Hans.json";
import personal from "../personal/zh-Hans.json";
import play from "../play/zh-Hans.json";
import referralLeaderboard from "../referralLeaderboard/zh-Hans.json";
import settings from "../settings/zh-Hans.json";
import spend from "../spend/zh-Hans.json";
import splash from "../splash/zh-Hans.json";
import start from "../start/zh-Hans.json";
import swap from "../swap/zh-Hans.json";
import tokenDetail from "../tokenDetail/zh-Hans.json";
import tokens from "../tokens/zh-Hans.json";
import transferPlan from "../transferPlan/zh-Hans.json";
import vaultMission from "../vaultMission/zh-Hans.json";
import walletCard from "../walletCard/zh-Hans.json";
import walletDetails from "../walletDetails/zh-Hans.json";
import withdraw from "../withdraw/zh-Hans.json";
import withdrawToWallet from "../withdrawToWallet/zh-Hans.json";

export default {
  account,
  accountDetail,
  accountEmail,
  accountSec,
  accountSetup,
  addMoney,
  ambassador,
  auth,
  authSuccess,
  biometric,
  cardActivation,
  cardApplication,
  cardWaitlist,
  common,
  controls,
  createLuckyDraw,
  dashboard,
  earn,
  filterModal,
  forceUpdate,
  fridayDraw,
  friendVaultMission,
  friends,
  growth,
  header,
  home,
  importWallet,
  inviteCode,
  inviteFriends,
  inviteFriendsScreen,
  luckDrawAllClaim,
  luckyDraw,
  luckyDrawClaim,
  luckyDrawDetail,
  luckyDrawExpired,
  luckyDrawReveal,
  luckyDrawScheduled,
  luckyDrawSuccess,
  maintenance,
  menu,
  modals,
  notFound,
  notifications,
  onramper,
  otaUpdate,
  othersLuckyDraw,
  otp,
  p2pTransfer,
  personal,
  play,
  referralLeaderboard,
  settings,
  spend,
  splash,
  start,
  swap,
  tokenDetail,
  tokens,
  transferPlan,
  vaultMission,
  walletCard,
  walletDetails,
  withdraw,
  withdrawToWallet,
};
