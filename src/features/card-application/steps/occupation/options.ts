export interface Occupation {
  code: string;
  /** In English, whatever the app's language. */
  name: string;
}

/** The application stores a purpose's `id`. */
export const cardPurposes = [
  { id: "1", label: "Personal Use", value: "personal_use" },
  { id: "2", label: "Business Use", value: "business_use" },
  { id: "3", label: "Investment", value: "investment" },
  { id: "4", label: "Remittance", value: "remittance" },
  { id: "5", label: "Other", value: "other" },
];

/** The application stores a range's `label`, so a label must not be reworded. Limits are in dollars. */
export const monthlySpendOptions = [
  { id: "1", label: "Less than $1,000", value: "less_1000", min: 0, max: 999 },
  { id: "2", label: "$1,000 - $10,000", value: "1000_10000", min: 1000, max: 10000 },
  { id: "3", label: "$10,000 - $25,000", value: "10000_25000", min: 10000, max: 25000 },
  { id: "4", label: "$25,000 - $50,000", value: "25000_50000", min: 25000, max: 50000 },
  { id: "5", label: "$50,000+", value: "50000_plus", min: 50000 },
];

/** A short list with titles of at most 50 characters. `useOccupationCodes` loads the full one. */
export const occupationCodes: Occupation[] = [
  { code: "11-1011", name: "Chief Executives" },
  { code: "11-1031", name: "Legislators" },
  { code: "11-2011", name: "Advertising and Promotions Managers" },
  { code: "11-2031", name: "Public Relations and Fundraising Managers" },
  { code: "11-3031", name: "Financial Managers" },
  { code: "11-3051", name: "Industrial Production Managers" },
  { code: "11-3071", name: "Transportation, Storage, and Distribution Managers" },
  { code: "11-9021", name: "Construction Managers" },
  { code: "11-9041", name: "Architectural and Engineering Managers" },
  { code: "11-9071", name: "Gaming Managers" },
  { code: "11-9141", name: "Property, Real Estate, and Community Association M" },
  { code: "13-1011", name: "Agents and Business Managers of Artists, Performer" },
  { code: "13-1041", name: "Compliance Officers" },
  { code: "13-1131", name: "Fundraisers" },
  { code: "13-2011", name: "Accountants and Auditors" },
  { code: "13-2021", name: "Appraisers and Assessors of Real Estate" },
  { code: "13-2051", name: "Financial Analysts" },
  { code: "13-2052", name: "Personal Financial Advisors" },
  { code: "13-2053", name: "Insurance Underwriters" },
  { code: "13-2061", name: "Financial Examiners" },
  { code: "13-2081", name: "Tax Examiners and Collectors, and Revenue Agents" },
  { code: "13-2082", name: "Tax Preparers" },
  { code: "13-2099", name: "Financial Specialists, All Other" },
  { code: "17-2051", name: "Civil Engineers" },
  { code: "17-2151", name: "Mining and Geological Engineers, Including Mining" },
  { code: "17-2161", name: "Nuclear Engineers" },
  { code: "17-2171", name: "Petroleum Engineers" },
  { code: "17-2199", name: "Engineers, All Other" },
  { code: "19-1041", name: "Epidemiologists" },
  { code: "19-2042", name: "Geoscientists, Except Hydrologists and Geographers" },
  { code: "19-3011", name: "Economists" },
  { code: "19-4041", name: "Geological and Petroleum Technicians" },
  { code: "19-4051", name: "Nuclear Technicians" },
  { code: "23-1011", name: "Lawyers" },
  { code: "23-1021", name: "Administrative Law Judges, Adjudicators, and Heari" },
  { code: "23-1023", name: "Judges, Magistrate Judges, and Magistrates" },
  { code: "25-4012", name: "Curators" },
  { code: "27-1011", name: "Art Directors" },
  { code: "27-1012", name: "Craft Artists" },
  { code: "27-1013", name: "Fine Artists, Including Painters, Sculptors, and I" },
  { code: "27-1019", name: "Artists and Related Workers, All Other" },
  { code: "27-1021", name: "Commercial and Industrial Designers" },
];

export const getOccupationByCode = (code: string) =>
  occupationCodes.find((row) => row.code === code);

export const getCardPurposeById = (id: string) => cardPurposes.find((row) => row.id === id);

export const getMonthlySpendById = (id: string) => monthlySpendOptions.find((row) => row.id === id);
