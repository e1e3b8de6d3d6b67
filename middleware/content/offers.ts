import { seeMore, silent, standard, type PersonalOffer } from './offer-elements.ts';

/** The offers, the best one first. */
export const personalOffers: readonly PersonalOffer[] = [
  {
    code: 'BIRTHDAY',
    places: ['START', 'OFFER'],
    name: { ua: 'З днем народження!', en: 'Happy birthday!' },
    about: { ua: 'У нас для вас подарунок.', en: 'We have a gift for you.' },
    templates: [
      {
        screen: 'banner',
        elements: {
          ...seeMore,
          ...silent,
          templateId: 'BIRTHDAY',
          offerLink: 'cake',
          offerHeader: { ua: 'З днем народження!', en: 'Happy birthday!' },
          header1: { ua: 'З днем народження!', en: 'Happy birthday!' },
          text1: {
            ua: 'Загадайте бажання і струсніть телефон, щоб задути свічки.',
            en: 'Make a wish and shake your phone to blow out the candles.',
          },
          header2: { ua: 'Хай здійсниться!', en: 'May it come true!' },
          text2: { ua: 'А це подарунок від нас.', en: 'And this is from us.' },
          headerGift: { ua: '5 ГБ у подарунок', en: '5 GB as a gift' },
          textGift: { ua: 'Діють 7 днів від сьогодні.', en: 'Yours for 7 days from today.' },
          offerAgreeButton: { ua: 'Забрати подарунок', en: 'Take the gift' },
          offerAgreeHeader: { ua: 'Святкуйте!', en: 'Enjoy the day!' },
          offerAgreeText: { ua: '5 ГБ уже ваші.', en: 'The 5 GB are yours.' },
        },
      },
    ],
  },
  {
    code: 'WEEKEND',
    places: ['START', 'OFFER'],
    name: { ua: 'Вихідні без лічильника', en: 'A weekend without limits' },
    about: {
      ua: 'Безлімітний інтернет у суботу й неділю за 20 грн.',
      en: 'Unlimited data on Saturday and Sunday for 20 UAH.',
    },
    templates: [
      {
        screen: 'banner',
        elements: {
          ...standard,
          offerLink: 'lightning',
          offerHeader: { ua: 'Вихідні без лічильника', en: 'A weekend without limits' },
          offerDetail: {
            ua: 'Безлімітний інтернет у суботу й неділю за <b>20 грн</b>. Знімемо їх у п’ятницю ввечері, один раз. <a href="https://tarnello.example/weekend">Умови</a>',
            en: 'Unlimited data on Saturday and Sunday for <b>20 UAH</b>. We charge it once, on Friday evening. <a href="https://tarnello.example/weekend">Terms</a>',
          },
          offerAgreeHeader: { ua: 'Домовилися!', en: 'It’s a deal!' },
          offerAgreeText: {
            ua: 'Увімкнемо безліміт у п’ятницю ввечері.',
            en: 'We’ll switch it on on Friday evening.',
          },
        },
      },
    ],
  },
  {
    code: 'FILMS',
    places: ['START', 'OFFER'],
    name: { ua: 'Кіно на вечір', en: 'Films for tonight' },
    about: { ua: 'Подивіться, які додатки з кіно є для вас.', en: 'See which add-ons have films for you.' },
    templates: [
      {
        screen: 'banner',
        elements: {
          ...standard,
          offerLink: 'film-slate',
          offerHeader: { ua: 'Кіно на вечір', en: 'Films for tonight' },
          offerDetail: {
            ua: 'Сотні фільмів і серіалів в одному додатку до тарифу.',
            en: 'Hundreds of films and series in one add-on.',
          },
          offerAgreeButton: { ua: 'Обрати', en: 'Choose' },
          // the operator sends "null" for an element that the offer does not have
          offerCancelButton: 'null',
          link: 'https://my.tarnello.example/entertainments',
        },
      },
    ],
  },
  {
    code: 'FRIENDGIFT',
    places: ['START', 'OFFER'],
    name: { ua: '3 ГБ для друга', en: '3 GB for a friend' },
    about: { ua: 'Подаруйте їх тому, кому бракує.', en: 'Give them to somebody who runs short.' },
    templates: [
      {
        screen: 'gift',
        elements: {
          ...seeMore,
          templateId: 'RECOMMENDATION',
          offerLink: 'gift',
          offerHeader: { ua: '3 ГБ для друга', en: '3 GB for a friend' },
        },
      },
      {
        screen: 'giftForFriend',
        elements: {
          categoryOffer: '1',
          amount: '80',
          offerHeader1: { ua: '3 ГБ для друга', en: '3 GB for a friend' },
          offerDescription1: {
            ua: 'Друг отримає 3 ГБ на 7 днів. Для вас це безкоштовно, якщо на рахунку є 80 грн.',
            en: 'Your friend gets 3 GB for 7 days. It’s free for you if you have 80 UAH on your account.',
          },
          offerImage1: 'gift',
          offerOkBtn: { ua: 'Обрати друга', en: 'Choose a friend' },
          confirmButton: 'confirm',
        },
      },
    ],
  },
  {
    code: 'RECOMMEND',
    places: ['OFFER'],
    name: { ua: 'Порадьте нас другові', en: 'Tell a friend about us' },
    templates: [
      {
        screen: 'gift',
        elements: {
          ...seeMore,
          templateId: 'RECOMMENDATION',
          offerLink: 'users-three',
          offerHeader: { ua: 'Порадьте нас другові', en: 'Tell a friend about us' },
        },
      },
      {
        screen: 'giftForFriend',
        elements: {
          categoryOffer: '2',
          offerHeader1: { ua: 'Порадьте нас другові', en: 'Tell a friend about us' },
          offerDescription1: {
            ua: 'Друг отримає знижку 50 % на перший місяць, а ви 200 бонусів.',
            en: 'Your friend gets 50 % off the first month, and you get 200 bonuses.',
          },
          offerImage1: 'users-three',
          offerNextBtn: { ua: 'Далі', en: 'Next' },
          offerHeader2: { ua: 'Кому порадимо?', en: 'Who shall we tell?' },
          offerDescription2: {
            ua: 'Ми надішлемо одне SMS із пропозицією від вашого імені.',
            en: 'We’ll send one SMS with the offer in your name.',
          },
          offerImage2: 'chat-circle-text',
          offerOkBtn: { ua: 'Обрати друга', en: 'Choose a friend' },
          confirmButton: 'confirm',
        },
      },
    ],
  },
  {
    code: 'QUICK',
    places: ['START'],
    templates: [
      {
        screen: 'quickAccess',
        elements: {
          templateId: 'QUICKACCESS',
          offerType: 'RTM',
          name: { ua: 'Нічний інтернет', en: 'Data at night' },
          icon: 'heart',
          url: '/primary/main/offers/details',
          billingCode: 'NETNIGHT',
          promotionResponse: 'open',
        },
      },
      {
        screen: 'addonDetails',
        elements: {
          ...standard,
          offerLink: 'moon-stars',
          offerHeader: { ua: 'Нічний інтернет за пів ціни', en: 'Data at night at half the price' },
          offerDetail: {
            ua: 'З опівночі до шостої ранку інтернет не рахуємо.',
            en: 'From midnight to six we don’t count your data.',
          },
          offerAgreeText: { ua: 'Гарних ночей!', en: 'Have good nights!' },
        },
      },
    ],
  },
  {
    code: 'MORENET',
    places: ['SERVICES'],
    templates: [
      {
        screen: 'addonList',
        elements: {
          offerType: 'STANDART',
          parentId: 'INTERNET',
          offerHeader: { ua: '30 ГБ лише для вас', en: '30 GB, just for you' },
          offerPrice: { ua: '90 грн одноразово', en: '90 UAH once' },
          responseOffer: 'open',
        },
      },
      {
        screen: 'addonDetails',
        elements: {
          ...standard,
          offerLink: 'wifi-high',
          offerHeader: { ua: '30 ГБ лише для вас', en: '30 GB, just for you' },
          offerDetail: {
            ua: '30 ГБ на 30 днів за <b>90 грн</b>. Ціна діє один раз.',
            en: '30 GB for 30 days at <b>90 UAH</b>. You can have this price once.',
          },
          offerAgreeText: { ua: '30 ГБ уже ваші.', en: 'The 30 GB are yours.' },
        },
      },
    ],
  },
  {
    code: 'CHEAPER',
    places: ['SERVICES'],
    templates: [
      {
        screen: 'addonCard',
        elements: {
          offerType: 'RTM',
          billingCode: 'NET15GB',
          discountAmount: '80',
          offerHeader: { ua: '+15 ГБ зі знижкою', en: '+15 GB at a discount' },
          promotionResponse: 'open',
        },
      },
      {
        screen: 'addonDetails',
        elements: {
          ...standard,
          offerLink: 'percent',
          offerHeader: { ua: '+15 ГБ зі знижкою', en: '+15 GB at a discount' },
          offerDetail: {
            ua: 'Сьогодні за <b>80 грн</b> на 30 днів.',
            en: 'Today for <b>80 UAH</b> for 30 days.',
          },
          offerAgreeText: { ua: '15 ГБ уже ваші.', en: 'The 15 GB are yours.' },
        },
      },
    ],
  },
  {
    code: 'FRIENDCALLS',
    places: ['SERVICES'],
    templates: [
      {
        screen: 'addonList',
        elements: {
          offerType: 'RECOMMENDATION',
          parentName: { ua: 'Для друзів', en: 'For friends' },
          parentPriority: '50',
          offerHeader: { ua: '100 хвилин для друга', en: '100 minutes for a friend' },
          offerPrice: { ua: 'Безкоштовно', en: 'Free' },
          responseOffer: 'open',
        },
      },
      {
        screen: 'giftForFriend',
        elements: {
          categoryOffer: '1',
          offerHeader1: { ua: '100 хвилин для друга', en: '100 minutes for a friend' },
          offerDescription1: {
            ua: 'Друг зможе говорити з усією Україною 7 днів.',
            en: 'Your friend can call all of Ukraine for 7 days.',
          },
          offerImage1: 'phone',
          offerOkBtn: { ua: 'Обрати друга', en: 'Choose a friend' },
          confirmButton: 'confirm',
        },
      },
    ],
  },
  {
    code: 'SAVING',
    places: ['EXPENSES'],
    templates: [
      {
        screen: 'banner',
        elements: {
          nuboHint: { ua: 'Знаю, як платити менше', en: 'I know how to pay less' },
          nuboResponse: 'open',
          offerHeader: { ua: 'Дзвінки за кордон дешевше', en: 'Calls abroad for less' },
          offerImage: 'phone-outgoing',
          offerDescription: {
            ua: '30 хвилин за кордон за 40 грн замість 75 грн.',
            en: '30 minutes abroad for 40 UAH instead of 75 UAH.',
          },
          offerOkBtn: { ua: 'Хочу', en: 'Yes, please' },
          disagreeButton: { ua: 'Не зараз', en: 'Not now' },
          agreeText: { ua: '30 хвилин уже ваші.', en: 'The 30 minutes are yours.' },
          cancelText: { ua: 'Гаразд, без них.', en: 'All right, without them.' },
        },
      },
    ],
  },
  {
    code: 'PACKAGE',
    places: ['START', 'OFFER'],
    name: { ua: 'Пакет уже сьогодні', en: 'Your package today' },
    about: { ua: 'Не чекайте до дати оплати.', en: 'Don’t wait for the day of payment.' },
    templates: [
      {
        screen: 'banner',
        elements: {
          ...seeMore,
          ...silent,
          templateId: 'PPM',
          offerHeader: { ua: 'Пакет уже сьогодні', en: 'Your package today' },
        },
      },
    ],
  },
  {
    code: 'QUIZ',
    places: ['START', 'OFFER'],
    templates: [
      {
        screen: 'quiz',
        elements: {
          templateId: 'STORIES',
          quizGoToDetail: 'open',
          quizResultNotSuccess: 'lost',
          headerQuizSuccess: { ua: 'Усі відповіді правильні!', en: 'All answers are right!' },
          headerGift: { ua: '2 ГБ у подарунок', en: '2 GB as a gift' },
          textGift: {
            ua: 'Діють 7 днів, відколи ви їх заберете.',
            en: 'Yours for 7 days once you take them.',
          },
          offerAgreeButton: { ua: 'Забрати подарунок', en: 'Take the gift' },
          offerAgreeText: { ua: '2 ГБ уже ваші.', en: 'The 2 GB are yours.' },
          headerQuizNotSuccess: { ua: 'Правильних відповідей: [result]', en: 'Right answers: [result]' },
          headerNotSuccess: { ua: 'Цього разу без подарунка', en: 'No gift this time' },
          textNotSuccess: { ua: 'Нова вікторина вже скоро.', en: 'The next quiz is coming soon.' },
          headerQuizSkip: { ua: 'Є запитання без відповіді', en: 'Some questions have no answer' },
          headerSkip: { ua: 'Подарунок чекає на всі відповіді', en: 'The gift is for all answers' },
          textSkip: { ua: 'Поверніться й дайте їх, коли захочете.', en: 'Come back for the rest any time.' },
        },
      },
    ],
  },
];
