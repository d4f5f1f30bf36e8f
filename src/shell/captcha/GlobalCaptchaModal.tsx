export const GlobalCaptchaModal = () => null;
