import { router } from "expo-router";
import { logger } from "@/core/logger";
import { pickPicture } from "@/device/picturePicker";
import { useTranslation } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { useChoiceSheet } from "@/ui/useChoiceSheet";

/** Offers the camera or the library. The camera's picture comes back as the parameter `capturedPhoto`. */
export function useImagePickerActionSheet({
  onImageSelected,
}: {
  onImageSelected: (uri: string) => void;
}) {
  const { t } = useTranslation("cardApplication.documentUpload");
  const choose = useChoiceSheet();

  async function chooseFromLibrary() {
    try {
      const picture = await pickPicture({ aspect: [4, 3], quality: 0.8 });
      if (picture) onImageSelected(picture.uri);
    } catch (error) {
      logger.error("Failed to pick a picture", error);
      toast.error(t("error.uploadFailed"));
    }
  }

  const showImagePicker = () =>
    choose(
      {
        title: t("imagePicker.title"),
        message: t("imagePicker.message"),
        options: [t("imagePicker.takePhoto"), t("imagePicker.chooseFromLibrary")],
        cancel: t("imagePicker.cancel"),
      },
      (index) => {
        if (index === 0) router.push("/card-application/camera-capture");
        else void chooseFromLibrary();
      },
    );

  return { showImagePicker };
}
