/** The address of every page that is reached by navigation. */
export const Routes = {
  onBoarding: { url: '/primary/on-boarding' },
  pushNotification: { url: '/primary/push-notification' },
  techError: { url: '/secondary/tech-error' },
  noSupport: { url: '/secondary/no-support' },
  techErrorParams: { url: '/secondary/tech-error-params' },
  auth: {
    url: '/primary/auth',
    pages: {
      signIn: { url: '/primary/auth/sign-in' },
      otp: { url: '/primary/auth/otp' },
      puk: { url: '/primary/auth/puk' },
    },
  },
  endSession: { url: '/primary/end-session' },
  biometric: {
    url: '/primary/biometric',
    pages: {
      pinTouch: { url: '/primary/biometric/pin-touch' },
      pinOtp: { url: '/primary/biometric/pin-otp' },
    },
  },
  connections: {
    url: '/primary/connections',
    pages: {
      whatUNeed: {
        url: '/primary/connections/what-u-need',
        pages: { migration: { url: '/primary/connections/what-u-need/contract' } },
      },
      prpToPopMigration: { url: '/primary/connections/prp-to-pop-migration' },
      newSale: { url: '/primary/connections/new-sale' },
      esimSale: { url: '/primary/connections/esim-sale' },
      availablePlans: {
        url: '/primary/connections/available-plans',
        pages: {
          details: { url: '/primary/connections/available-plans/detail' },
        },
      },
      numberSale: { url: '/primary/connections/number-sale' },
      greeting: { url: '/primary/connections/greeting' },
    },
  },
  main: {
    url: '/primary/main',
    pages: {
      home: { url: '/primary/main/home' },
      plans: { url: '/primary/main/plans' },
      bonuses: {
        url: '/primary/main/bonuses',
        pages: {
          details: { url: '/primary/main/bonuses/details' },
          history: { url: '/primary/main/bonuses/history' },
          partner: { url: '/primary/main/bonuses/partners' },
          promocode: { url: '/primary/main/bonuses/promocode' },
        },
      },
      offers: {
        url: '/primary/main/offers',
        pages: {
          details: { url: '/primary/main/offers/details' },
          recommendation: { url: '/primary/main/offers/recommendation' },
          birthday: { url: '/primary/main/offers/birthday' },
        },
      },
      addons: {
        url: '/primary/main/addons',
        pages: {
          details: { url: '/primary/main/addons/details' },
          destination: {
            url: '/primary/main/addons/destination',
            pages: {
              country: { url: '/primary/main/addons/destination/country' },
            },
          },
          esim: { url: '/primary/main/addons/esim' },
          diia: { url: '/primary/main/addons/diia' },
          tarnelloTv: {
            url: '/primary/main/addons/tarnello-tv',
            pages: {
              tvTariffDetails: { url: '/primary/main/addons/tarnello-tv/tv-tariff-details' },
            },
          },
        },
      },
      products: { url: '/primary/main/products' },
      profile: { url: '/primary/main/profile' },
      settings: { url: '/primary/main/settings' },
      autoPayment: {
        url: '/primary/main/auto-payment',
        pages: {
          details: { url: '/primary/main/auto-payment/details' },
        },
      },
      email: { url: '/primary/main/email' },
      personalAccount: { url: '/primary/main/personal-account' },
      personalAccountNoAccess: { url: '/primary/main/personal-account-no-access' },
      eOk: { url: '/primary/main/z-ez' },
      personRegistration: { url: '/primary/main/person-registration' },
      endSessions: { url: '/primary/main/end-sessions' },
      widgetsOnboarding: { url: '/primary/main/widgets-onboarding' },
    },
  },
} as const;
