/** Names that end in "_" are followed by where it led. */
export enum StoryEvent {
  SHOW = 'stories_show',
  OPEN = 'stories_open_main',
  PUSH = 'stories_open_push',
  START_WATCH = 'stories_watch',
  WATCHED = 'stories_watched',
  CLICK = 'stories_click_',
  SWIPE = 'stories_swipe_',
  NEXT_STORY = 'next_story',
  PREVIOUS_STORY = 'previous_story',
  STORIES_CLOSE = 'stories_close',
  INNER_LINK = 'stories_open_inner_link',
  OUTER_LINK = 'stories_open_outer_link',
  MARKET_LINK = 'stories_open_market_link',
  USSD_BUTTON = 'stories_open_ussd_button',
  PAUSE = 'stories_pause',
  QUIZ_CLICKED = 'stories_answer_clicked',
  QUIZ_COMPLETE = 'stories_answer_complete',
  LIKE_ON = 'stories_like_on',
  LIKE_OFF = 'stories_like_off',
  SHARE = 'stories_share',
  RTM_QUIZ_FAIL = 'stories_offer_fail',
  RTM_QUIZ_SKIP = 'stories_offer_skip',
  RTM_QUIZ_SUCCESS = 'stories_offer_open_details',
}

/** The kind of a step, in the parameter "stepType". */
export enum StoryStepType {
  DEFAULT = 'default',
  QUIZ = 'quiz',
  POLL = 'poll',
  MULTI = 'multiquiz',
}

/** Which question the assistant was asked; those for the support chat say whether they come with a topic. */
export enum NuboMenuEvent {
  CARD = 'tabbar_nubo_card',
  CHAT = 'tabbar_nubo_card_chat',
  CHAT_WITH_TOPIC = 'tabbar_nubo_card_ppm',
}
