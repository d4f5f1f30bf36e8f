// Written by `npm run texts`.
import account from "../account/en.json";
import accountDetail from "../accountDetail/en.json";
import accountEmail from "../accountEmail/en.json";
import accountSec from "../accountSec/en.json";
import accountSetup from "../accountSetup/en.json";
import addMoney from "../addMoney/en.json";
import ambassador from "../ambassador/en.json";
import auth from "../auth/en.json";
import authSuccess from "../authSuccess/en.json";
import biometric from "../biometric/en.json";
import cardActivation from "../cardActivation/en.json";
import cardApplication from "../cardApplication/en.json";
import cardWaitlist from "../cardWaitlist/en.json";
import common from "../common/en.json";
import controls from "../controls/en.json";
import createLuckyDraw from "../createLuckyDraw/en.json";
import dashboard from "../dashboard/en.json";
import earn from "../earn/en.json";
import filterModal from "../filterModal/en.json";
import forceUpdate from "../forceUpdate/en.json";
import fridayDraw from "../fridayDraw/en.json";
import friendVaultMission from "../friendVaultMission/en.json";
import friends from "../friends/en.json";
import growth from "../growth/en.json";
import header from "../header/en.json";
import home from "../home/en.json";
import importWallet from "../importWallet/en.json";
import inviteCode from "../inviteCode/en.json";
import inviteFriends from "../inviteFriends/en.json";
import inviteFriendsScreen from "../inviteFriendsScreen/en.json";
import luckDrawAllClaim from "../luckDrawAllClaim/en.json";
import luckyDraw from "../luckyDraw/en.json";
import luckyDrawClaim from "../luckyDrawClaim/en.json";
import luckyDrawDetail from "../luckyDrawDetail/en.json";
import luckyDrawExpired from "../luckyDrawExpired/en.json";
import luckyDrawReveal from "../luckyDrawReveal/en.json";
import luckyDrawScheduled from "../luckyDrawScheduled/en.json";
import luckyDrawSuccess from "../luckyDrawSuccess/en.json";
import maintenance from "../maintenance/en.json";
import menu from "../menu/en.json";
import modals from "../modals/en.json";
import notFound from "../notFound/en.json";
import notifications from "../notifications/en.json";
import onramper from "../onramper/en.json";
import otaUpdate from "../otaUpdate/en.json";
import othersLuckyDraw from "../othersLuckyDraw/en.json";
import otp from "../otp/en.json";
import p2pTransfer from "../p2pTransfer/en.json";
import personal from "../personal/en.json";
import play from "../play/en.json";
import referralLeaderboard from "../referralLeaderboard/en.json";
import settings from "../settings/en.json";
import spend from "../spend/en.json";
import splash from "../splash/en.json";
import start from "../start/en.json";
import swap from "../swap/en.json";
import tokenDetail from "../tokenDetail/en.json";
import tokens from "../tokens/en.json";
import transferPlan from "../transferPlan/en.json";
import vaultMission from "../vaultMission/en.json";
import walletCard from "../walletCard/en.json";
import walletDetails from "../walletDetails/en.json";
import withdraw from "../withdraw/en.json";
import withdrawToWallet from "../withdrawToWallet/en.json";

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
