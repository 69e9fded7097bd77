import type { AppConfiguration } from '../../src/app/core/settings/configuration.types.ts';
import { HOME_CARE_PAGES } from './home-care/pages.ts';

/** Addresses that begin with "/" are completed with the sandbox's own when the app asks. */
export function createConfiguration(): AppConfiguration {
  return {
    currency: 'SAR',
    entityId: 'ELVORAN',
    languages: [
      {
        localeCode: 'en',
        localName: 'English',
        rtl: 'false',
        isDefault: 'true',
        otherOptions: { numberFormat: 'en-US' },
      },
      {
        localeCode: 'ar',
        localName: 'العربية',
        rtl: 'true',
        isDefault: 'false',
        otherOptions: { numberFormat: 'ar-SA' },
      },
    ],
    profile: {
      googleMapApiKey: 'sandbox',
      apptHelplineNumber: '+966110000000',
      apptWhatsappLink: '/static/whatsapp/',
      slidesForLanguages: { en: slides('en'), ar: slides('ar') },
      homecareIntro: { imageUrl: '/static/packages/HOMEPKG.svg' },
    },
    identityRules: { newRegistration: { defaultFacilityForRegistration: '10' } },
    integrationSettings: { roundOrTruncate: 'T', roundOfDecimals: 2, defaultTimezone: 'Asia/Riyadh' },
    ziVidSettings: {
      resourceListing: 'NORMAL',
      enableCategoryBasedClinicAppt: 'Y',
      enableUpcoming: 'Y',
      enableInProgressApptList: 'Y',
      enableCompletedApptList: 'Y',
      enableCancelApptList: 'Y',
      hidePastApptFromUpcomingTab: 'Y',
      canEnableViewAppointment: 'Y',
      enableQueueNoInAppt: 'Y',
      enableApptRequest: 'Y',
      groupByPersonId: 'Y',
      hideClinicConsentModal: 'Y',
      enablePromoYn: 'Y',
      enablePointsYn: 'Y',
      enableCouponYn: 'Y',
      showDurevizPointsOnAccount: 'Y',
      minimumExchangeEligibleDurevizPoints: 500,
      exchangeCouponsLink: '/static/exchange/en.html',
      doctorRecommendedServiceDaysLimit: 60,
      enableInsuranceInDrRecServiceAppt: 'Y',
      hideHomeModeServiceInDrandClinicServiceFlow: 'Y',
      onSpotConsultationYn: 'Y',
      enableOnspotWithSpeciality: 'Y',
      enableCheckApptOverlapForPatient: 'Y',
      enablePhoneConsult: 'Y',
      enableERService: 'Y',
      enableExpressClinicYn: 'Y',
      expressClinicMaxApptDur: 90,
      enablePromoOnServiceAppt: 'Y',
      enablePointsOnServiceAppt: 'Y',
      enableCouponsOnServiceAppt: 'Y',
      enablePromoOnErVisit: 'Y',
      enablePointsOnErVisit: 'Y',
      enableCouponsOnErVisit: 'Y',
      disableAlertsYn: 'Y',
      enableLinkPatient: 'Y',
      canEnableLinkPatientOnAccountTab: 'Y',
      canEnableManageInsurancePolicies: 'Y',
      showMyDevicInAccountTab: 'Y',
      autoSelfWhenNoSelf: 'Y',
      clearDefaultGenderOnRegister: 'Y',
      clearDefaultDobOnRegister: 'Y',
      enableDeleteAccountForIOS: 'Y',
      enableDeleteAccountForAndroid: 'Y',
      enableParameter: 'Y',
      enableTask: 'Y',
      enableCarePlan: 'Y',
      enablePrintPrescriptionYn: 'Y',
      orderFromPharmacy: 'Y',
      showBrandName: 'Y',
      restrictPractitionerForSharingDocs: 'Y',
      feedbackByVisitsYn: 'Y',
      enableInsuraceApprovalCodeHomeCare: 'Y',
      showPractitionerCharge: 'Y',
      customerCareNumber: '+966 11 000 0000',
      referral: { canReferForPackage: 'Y', canReferForOnspot: 'Y', canReferForEC: 'Y' },
    },
    features: {
      enableWalletYn: true,
      documents: { download: true, linkshare: true, upload: true },
      paymentGateway: { paymentGatewayUrl: '/payment/', enabled: true },
      payableServices: { appointments: true, services: true },
      onlineRegistration: true,
      ziVidControls: { checkAppointmentValidation: true },
    },
    homecare: HOME_CARE_PAGES,
    deleteHisAccount: { en: '/static/delete/en.html', ar: '/static/delete/ar.html' },
  };
}

/** Laid over the configuration by `npm start -- --external`: people sign in through the external identity provider. */
export const EXTERNAL_SIGN_IN = {
  features: { externalInterface: true },
  profile: {
    manageconcent: {
      enableConcent: 'Y',
      browserType: 'BLANK',
      concentUrls: ['en', 'ar'].map((locale) => ({ locale, url: `/static/consent/${locale}.html` })),
    },
  },
  ziVidSettings: { hideClinicConsentModal: null },
};

function slides(language: 'en' | 'ar') {
  return [
    { imageUrl: `/static/slides/video-${language}.svg`, appDeeplink: { path: 'VIDEO' } },
    { imageUrl: `/static/slides/visit-${language}.svg`, hyperlink: `/static/visit/${language}.html` },
  ];
}
