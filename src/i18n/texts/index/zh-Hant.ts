// Written by `npm run texts`.
import account from "../account/zh-Hant.json";
import accountDetail from "../accountDetail/zh-Hant.json";
import accountEmail from "../accountEmail/zh-Hant.json";
import accountSec from "../accountSec/zh-Hant.json";
import accountSetup from "../accountSetup/zh-Hant.json";
import addMoney from "../addMoney/zh-Hant.json";
import ambassador from "../ambassador/zh-Hant.json";
import auth from "../auth/zh-Hant.json";
import authSuccess from "../authSuccess/zh-Hant.json";
import biometric from "../biometric/zh-Hant.json";
import cardActivation from "../cardActivation/zh-Hant.json";
import cardApplication from "../cardApplication/zh-Hant.json";
import cardWaitlist from "../cardWaitlist/zh-Hant.json";
import common from "../common/zh-Hant.json";
import controls from "../controls/zh-Hant.json";
import createLuckyDraw from "../createLuckyDraw/zh-Hant.json";
import dashboard from "../dashboard/zh-Hant.json";
import earn from "../earn/zh-Hant.json";
import filterModal from "../filterModal/zh-Hant.json";
import forceUpdate from "../forceUpdate/zh-Hant.json";
import fridayDraw from "../fridayDraw/zh-Hant.json";
import friendVaultMission from "../friendVaultMission/zh-Hant.json";
import friends from "../friends/zh-Hant.json";
import growth from "../growth/zh-Hant.json";
import header from "../header/zh-Hant.json";
import home from "../home/zh-Hant.json";
import importWallet from "../importWallet/zh-Hant.json";
import inviteCode from "../inviteCode/zh-Hant.json";
import inviteFriends from "../inviteFriends/zh-Hant.json";
import inviteFriendsScreen from "../inviteFriendsScreen/zh-Hant.json";
import luckDrawAllClaim from "../luckDrawAllClaim/zh-Hant.json";
import luckyDraw from "../luckyDraw/zh-Hant.json";
import luckyDrawClaim from "../luckyDrawClaim/zh-Hant.json";
import luckyDrawDetail from "../luckyDrawDetail/zh-Hant.json";
import luckyDrawExpired from "../luckyDrawExpired/zh-Hant.json";
import luckyDrawReveal from "../luckyDrawReveal/zh-Hant.json";
import luckyDrawScheduled from "../luckyDrawScheduled/zh-Hant.json";
import luckyDrawSuccess from "../luckyDrawSuccess/zh-Hant.json";
import maintenance from "../maintenance/zh-Hant.json";
import menu from "../menu/zh-Hant.json";
import modals from "../modals/zh-Hant.json";
import notFound from "../notFound/zh-Hant.json";
import notifications from "../notifications/zh-Hant.json";
import onramper from "../onramper/zh-Hant.json";
import otaUpdate from "../otaUpdate/zh-Hant.json";
import othersLuckyDraw from "../othersLuckyDraw/zh-Hant.json";
import otp from "../otp/zh-Hant.json";
import p2pTransfer from "../p2pTransfer/zh-Hant.json";
import personal from "../personal/zh-Hant.json";
import play from "../play/zh-Hant.json";
import referralLeaderboard from "../referralLeaderboard/zh-Hant.json";
import settings from "../settings/zh-Hant.json";
import spend from "../spend/zh-Hant.json";
import splash from "../splash/zh-Hant.json";
import start from "../start/zh-Hant.json";
import swap from "../swap/zh-Hant.json";
import tokenDetail from "../tokenDetail/zh-Hant.json";
import tokens from "../tokens/zh-Hant.json";
import transferPlan from "../transferPlan/zh-Hant.json";
import vaultMission from "../vaultMission/zh-Hant.json";
import walletCard from "../walletCard/zh-Hant.json";
import walletDetails from "../walletDetails/zh-Hant.json";
import withdraw from "../withdraw/zh-Hant.json";
import withdrawToWallet from "../withdrawToWallet/zh-Hant.json";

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
