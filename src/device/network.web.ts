export function onNetworkChange(listener: (isConnected: boolean) => void) {
  const notify = () => listener(navigator.onLine);
  notify();
  window.addEventListener("online", notify);
  window.addEventListener("offline", notify);
  return () => {
    window.removeEventListener("online", notify);
    window.removeEventListener("offline", notify);
  };
}
