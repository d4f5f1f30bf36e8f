type Show = (message?: string) => void;
type Hide = () => void;
type UpdateMessage = (message: string) => void;

/**
 * Controls the app's loading overlay from any code. Calls do nothing while no provider is mounted.
 */
class LoadingManager {
  private static instance: LoadingManager | undefined;

  static getInstance() {
    return (LoadingManager.instance ??= new LoadingManager());
  }

  private showCallback: Show | undefined;
  private hideCallback: Hide | undefined;
  private updateMessageCallback: UpdateMessage | undefined;

  register(show: Show, hide: Hide, updateMessage: UpdateMessage) {
    this.showCallback = show;
    this.hideCallback = hide;
    this.updateMessageCallback = updateMessage;
  }

  show(message?: string) {
    this.showCallback?.(message);
  }

  hide() {
    this.hideCallback?.();
  }

  updateMessage(message: string) {
    this.updateMessageCallback?.(message);
  }
}

export const Loading = LoadingManager.getInstance();
