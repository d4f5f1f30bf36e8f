// Written by `npm run icons`.
import { Apple } from "./Apple";
import { Google } from "./Google";
import { MoonImage } from "./MoonImage";
import { X } from "./X";
import { ZorviLogo } from "./ZorviLogo";
import { ZorviLogoTitle } from "./ZorviLogoTitle";
import { Alert } from "./alert";
import { AlertOn } from "./alertOn";
import { ArrowDown } from "./arrowDown";
import { ArrowLeft } from "./arrowLeft";
import { ArrowRight } from "./arrowRight";
import { ArrowRightBold } from "./arrowRightBold";
import { Buy } from "./buy";
import { Camera } from "./camera";
import { Card } from "./card";
import { CardSpend } from "./cardSpend";
import { Check } from "./check";
import { CheckCircle } from "./checkCircle";
import { CheckCircleFill } from "./checkCircleFill";
import { CheckCircleOutline } from "./checkCircleOutline";
import { ChevronDown } from "./chevronDown";
import { ChevronLeft } from "./chevronLeft";
import { ChevronRight } from "./chevronRight";
import { ChevronUp } from "./chevronUp";
import { CloseCircleFill } from "./closeCircleFill";
import { Community } from "./community";
import { Confetti } from "./confetti";
import { Copy } from "./copy";
import { Creator } from "./creator";
import { CreatorFill } from "./creatorFill";
import { CreditCardVisa } from "./creditCardVisa";
import { DataExchange } from "./dataExchange";
import { Deposit } from "./deposit";
import { Dollar } from "./dollar";
import { Down } from "./down";
import { Earn } from "./earn";
import { EarnFill } from "./earnFill";
import { Facebook } from "./facebook";
import { Friends } from "./friends";
import { FriendsFill } from "./friendsFill";
import { Fun } from "./fun";
import { FunFill } from "./funFill";
import { GrowthAccount } from "./growthAccount";
import { History } from "./history";
import { HistoryMark } from "./historyMark";
import { Home } from "./home";
import { HomeFill } from "./homeFill";
import { IcBell } from "./icBell";
import { IcBug } from "./icBug";
import { IcCardPlain } from "./icCardPlain";
import { IcCashPayment } from "./icCashPayment";
import { IcClose } from "./icClose";
import { IcCloseCircle } from "./icCloseCircle";
import { IcCog } from "./icCog";
import { IcDiagram } from "./icDiagram";
import { IcDollarCircle } from "./icDollarCircle";
import { IcEmail } from "./icEmail";
import { IcExternalLink } from "./icExternalLink";
import { IcEye } from "./icEye";
import { IcEyeOff } from "./icEyeOff";
import { IcFaceId } from "./icFaceId";
import { IcFaq } from "./icFaq";
import { IcFilter } from "./icFilter";
import { IcFingerprint } from "./icFingerprint";
import { IcFlag } from "./icFlag";
import { IcGallery } from "./icGallery";
import { IcGift } from "./icGift";
import { IcGiftBox } from "./icGiftBox";
import { IcInfo } from "./icInfo";
import { IcInfoFill } from "./icInfoFill";
import { IcKidBoy } from "./icKidBoy";
import { IcList } from "./icList";
import { IcLockBadge } from "./icLockBadge";
import { IcLogout } from "./icLogout";
import { IcNavigationMenu } from "./icNavigationMenu";
import { IcPasskey } from "./icPasskey";
import { IcPlus } from "./icPlus";
import { IcPolicy } from "./icPolicy";
import { IcQrCode } from "./icQrCode";
import { IcReferrer } from "./icReferrer";
import { IcSaveDownload } from "./icSaveDownload";
import { IcScan } from "./icScan";
import { IcSend } from "./icSend";
import { IcShieldCheck } from "./icShieldCheck";
import { IcShieldSecure } from "./icShieldSecure";
import { IcShuffle } from "./icShuffle";
import { IcSnowflake } from "./icSnowflake";
import { IcSplit } from "./icSplit";
import { IcSwap } from "./icSwap";
import { IcSync } from "./icSync";
import { IcTicketBold } from "./icTicketBold";
import { IcTransfer } from "./icTransfer";
import { IcTransferIn } from "./icTransferIn";
import { IcTransferOut } from "./icTransferOut";
import { IcTranslate } from "./icTranslate";
import { IcTrend } from "./icTrend";
import { IcUser } from "./icUser";
import { IcVerifiedBadge } from "./icVerifiedBadge";
import { IcWallet } from "./icWallet";
import { Invitation } from "./invitation";
import { Link } from "./link";
import { LoveHandGive } from "./loveHandGive";
import { MoodWarning } from "./moodWarning";
import { More } from "./more";
import { Party } from "./party";
import { Refresh } from "./refresh";
import { RemoveCircle } from "./removeCircle";
import { RewardStars } from "./rewardStars";
import { SavingSafe } from "./savingSafe";
import { Search } from "./search";
import { Sell } from "./sell";
import { SettingRight } from "./settingRight";
import { Share } from "./share";
import { SingleManActionsAdd } from "./singleManActionsAdd";
import { Spend } from "./spend";
import { SpendFill } from "./spendFill";
import { SpinnerCircle } from "./spinnerCircle";
import { SpinnerTwoCircles } from "./spinnerTwoCircles";
import { Star1 } from "./star1";
import { TaskCalendar } from "./taskCalendar";
import { TaskCard } from "./taskCard";
import { TaskDollar } from "./taskDollar";
import { TaskEntries } from "./taskEntries";
import { TaskSavings } from "./taskSavings";
import { TaskSpend } from "./taskSpend";
import { TaskUser } from "./taskUser";
import { TaskWallet } from "./taskWallet";
import { Telegram } from "./telegram";
import { Tickets } from "./tickets";
import { TimeClock } from "./timeClock";
import { TooltipArrow } from "./tooltipArrow";
import { TouchFinger } from "./touchFinger";
import { UserFriends } from "./userFriends";
import { Users } from "./users";
import { VaultDollar } from "./vaultDollar";
import { WaveHand } from "./waveHand";
import { Wechat } from "./wechat";
import { Whatsapp } from "./whatsapp";
import { Withdraw } from "./withdraw";

/**
 * Every icon, for names that come from data. It loads all drawings: a screen that knows its icons
 * imports them one by one, as in `import { IcClose } from "@/ui/icons/icClose"`.
 */
export const Icons = {
  Apple,
  Google,
  MoonImage,
  X,
  ZorviLogo,
  ZorviLogoTitle,
  alert: Alert,
  alertOn: AlertOn,
  arrowDown: ArrowDown,
  arrowLeft: ArrowLeft,
  arrowRight: ArrowRight,
  arrowRightBold: ArrowRightBold,
  buy: Buy,
  camera: Camera,
  card: Card,
  cardSpend: CardSpend,
  check: Check,
  checkCircle: CheckCircle,
  checkCircleFill: CheckCircleFill,
  checkCircleOutline: CheckCircleOutline,
  chevronDown: ChevronDown,
  chevronLeft: ChevronLeft,
  chevronRight: ChevronRight,
  chevronUp: ChevronUp,
  closeCircleFill: CloseCircleFill,
  community: Community,
  confetti: Confetti,
  copy: Copy,
  creator: Creator,
  creatorFill: CreatorFill,
  creditCardVisa: CreditCardVisa,
  dataExchange: DataExchange,
  deposit: Deposit,
  dollar: Dollar,
  down: Down,
  earn: Earn,
  earnFill: EarnFill,
  facebook: Facebook,
  friends: Friends,
  friendsFill: FriendsFill,
  fun: Fun,
  funFill: FunFill,
  growthAccount: GrowthAccount,
  history: History,
  historyMark: HistoryMark,
  home: Home,
  homeFill: HomeFill,
  icBell: IcBell,
  icBug: IcBug,
  icCardPlain: IcCardPlain,
  icCashPayment: IcCashPayment,
  icClose: IcClose,
  icCloseCircle: IcCloseCircle,
  icCog: IcCog,
  icDiagram: IcDiagram,
  icDollarCircle: IcDollarCircle,
  icEmail: IcEmail,
  icExternalLink: IcExternalLink,
  icEye: IcEye,
  icEyeOff: IcEyeOff,
  icFaceId: IcFaceId,
  icFaq: IcFaq,
  icFilter: IcFilter,
  icFingerprint: IcFingerprint,
  icFlag: IcFlag,
  icGallery: IcGallery,
  icGift: IcGift,
  icGiftBox: IcGiftBox,
  icInfo: IcInfo,
  icInfoFill: IcInfoFill,
  icKidBoy: IcKidBoy,
  icList: IcList,
  icLockBadge: IcLockBadge,
  icLogout: IcLogout,
  icNavigationMenu: IcNavigationMenu,
  icPasskey: IcPasskey,
  icPlus: IcPlus,
  icPolicy: IcPolicy,
  icQrCode: IcQrCode,
  icReferrer: IcReferrer,
  icSaveDownload: IcSaveDownload,
  icScan: IcScan,
  icSend: IcSend,
  icShieldCheck: IcShieldCheck,
  icShieldSecure: IcShieldSecure,
  icShuffle: IcShuffle,
  icSnowflake: IcSnowflake,
  icSplit: IcSplit,
  icSwap: IcSwap,
  icSync: IcSync,
  icTicketBold: IcTicketBold,
  icTransfer: IcTransfer,
  icTransferIn: IcTransferIn,
  icTransferOut: IcTransferOut,
  icTranslate: IcTranslate,
  icTrend: IcTrend,
  icUser: IcUser,
  icVerifiedBadge: IcVerifiedBadge,
  icWallet: IcWallet,
  invitation: Invitation,
  link: Link,
  loveHandGive: LoveHandGive,
  moodWarning: MoodWarning,
  more: More,
  party: Party,
  refresh: Refresh,
  removeCircle: RemoveCircle,
  rewardStars: RewardStars,
  savingSafe: SavingSafe,
  search: Search,
  sell: Sell,
  settingRight: SettingRight,
  share: Share,
  singleManActionsAdd: SingleManActionsAdd,
  spend: Spend,
  spendFill: SpendFill,
  spinnerCircle: SpinnerCircle,
  spinnerTwoCircles: SpinnerTwoCircles,
  star1: Star1,
  taskCalendar: TaskCalendar,
  taskCard: TaskCard,
  taskDollar: TaskDollar,
  taskEntries: TaskEntries,
  taskSavings: TaskSavings,
  taskSpend: TaskSpend,
  taskUser: TaskUser,
  taskWallet: TaskWallet,
  telegram: Telegram,
  tickets: Tickets,
  timeClock: TimeClock,
  tooltipArrow: TooltipArrow,
  touchFinger: TouchFinger,
  userFriends: UserFriends,
  users: Users,
  vaultDollar: VaultDollar,
  waveHand: WaveHand,
  wechat: Wechat,
  whatsapp: Whatsapp,
  withdraw: Withdraw,
};

export type IconName = keyof typeof Icons;
