export enum BonusesEvent {
  ACTIVATE_ON_BOX = 'R_bonuses_program_activation_yes',
  NOT_THIS_TIME = 'R_bonuses_program_activation_no',
  FIRST_ENTRY = 'R_bonuses_first_entry',
  COPY_PROMO_CODE = 'R_bonuses_promocode_copy',
  FILTER_AVAILABLE_GIFTS = 'R_bonuses_explore_rewards_',
  MY_REWARDS = 'R_bonuses_browse_available_all',
  ALL_REWARDS = 'R_bonuses_browse_available_available',
  PROMO_CODE_REWARDS = 'R_bonuses_promocodes',
  HISTORY_REWARDS = 'R_bonuses_history',
  BONUS_DETAILS = 'R_bonuses_details',
  BONUS_DETAILS_SHOW_INFO = 'R_bonuses_details_show_info',
  BONUS_BUTTON_EXCHANGE = 'R_confirm_button_bonuses_exchange',
}

export enum ForYouEvent {
  READ = 'main_foryou_read',
  UNREAD = 'main_foryou_unread',
}

export enum ForYouOfferEvent {
  NO_OFFERS = 'foryou_offer_empty',
  OFFER_DETAILS = 'foryou_offer_todetails',
}

export enum OfferEvent {
  EXIST = 'offer_exist',
  CLICKED = 'offer_main_banner',
  DETAILS = 'offer_open_details',
  DISCOVER = 'offer_main_todetails',
  DECLINE = 'offer_main_cancel',
  NOT_INTERESTING = 'offer_details_no',
  AGREE = 'offer_details_yes',
  CLOSE = 'offer_details_x',
  WATCHED = 'offer_main_watched',
  DEEPLINK = 'R_offers_RTM_details_transfer_deeplink',
  TOP_UP_OK = 'R_topup_offer_ok',
}

/** A gift for a friend: access to the contacts and the choice of a number. */
export enum FriendsGiftEvent {
  RECOMMENDED_NEXT = 'R_offers_forfriends_recommend_next',
  CHOOSE_FRIEND = 'R_offers_forfriends_choose_friend',
  NO_MONEY = 'R_modal_forfriends_nomoney',
  NO_MONEY_OK = 'R_modal_forfriends_nomoney_ok',
  NO_MONEY_NO = 'R_modal_forfriends_nomoney_no',
  ACCESS_CONTACT_OK = 'R_access_to_contacts_ok',
  ACCESS_CONTACT_NO = 'R_access_to_contacts_no',
  ACCESS_TO_CONTACTS = 'access_to_contacts',
  NUMBER_SEARCH = 'flow_number_search',
  NUMBER_CHOOSE = 'flow_number_search_choose',
  CHOOSE_CHILD_PHONE = 'flow_number_choose_subnumber',
  CHOOSE_PHONEBOOK = 'flow_number_choose_other',
  PRESENT_DONE = 'R_offers_forfriends_present_done',
  RECOMMENDED_DONE = 'R_offers_forfriends_recommend_done',
  RTM_FOR_FRIENDS_ERROR = 'R_offers_forfriends_error',
  RTM_FOR_FRIENDS_CHOOSE_OTHER_NUMBER = 'number_choosed_choose_other_number',
  NUMBER_CHOOSE_OPEN = 'number_choosed_open',
  NUMBER_CHOOSE_NEXT = 'number_choosed_next',
}

/** The offer that the assistant makes on the expenses tab. */
export enum ExpensesOfferEvent {
  NUBO_OPEN = 'R_expenses_offer_nubo_open',
  NUBO_OPEN_AUTO = 'R_expenses_offer_nubo_open_auto',
  NUBO_CLOSE_AUTO = 'R_expenses_offer_nubo_close_auto',
  NUBO_OPEN_DETAILS = 'R_expenses_offer_nubo_details',
  NUBO_DETAILS_CLOSE = 'R_expenses_offer_nubo_details_x',
  NUBO_DETAILS_DEEPLINK = 'R_expenses_offer_nubo_details_transfer',
}
