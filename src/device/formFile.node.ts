export { appendFile } from "./formFile.web";
