export { deletePictures, readPictureInfo, trackPicture } from "./localPictures.web";
