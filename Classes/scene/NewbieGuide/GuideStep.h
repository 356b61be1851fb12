#pragma once

/// The guide's road. A step is what a newcomer is shown next: a speaker's lines, a hand on what to press, or both. His
/// press leads to the next number. Where no line follows, the lesson is over, and a screen begins the next one when its
/// time has come. The server and this device keep steps, so no number ever gets another meaning.
enum GuideStep : int {
    kGuideTutorial = 0,  // a new lord watches a battle before he sees the hub

    // --- Forced: he can do nothing else. After a restart he begins again at 900 or 1000 ---

    // Two silk bags.
    kGuideSilkBags = 900,     // hub: the silk bags
    kGuideOrdinaryBag = 901,  // there: the ordinary one
    kGuideAdvancedBag = 902,  // the advanced one
    kGuideLeaveBags = 903,    // the way out; the step is 999 as soon as it shows
    kGuideBagsSeen = 999,

    // The first fight, with a formation of his own.
    kGuideFirstFight = 1000,      // hub: the dungeon
    kGuideFirstFlag = 1001,       // map: stage 1-1
    kGuideEnterFight = 1002,      // stage: to the battle
    kGuideChangeGenerals = 1003,  // battle: the left button opens the formation
    kGuideFormation = 1004,       // what a formation is for
    kGuideDragGeneral = 1005,     // from his card to a cell
    kGuideGeneralsChosen = 1006,  // the left button again
    kGuideStartFight = 1007,
    kGuideFree = 1008,

    // --- The first win of some stages of chapter 1 leads out of the map, to something new ---

    // 1-1: training, and the points that it brings.
    kGuideTraining = 1101,
    kGuideTrainingList = 1102,       // hub: the generals
    kGuideTrainingCard = 1103,       // list: a general
    kGuideTrainingTab = 1104,        // his page: training
    kGuideTrainingManual = 1105,     // what he is trained with
    kGuideTrain = 1106,              // the button
    kGuidePointsTab = 1107,          // his page: attributes
    kGuideSpreadPoints = 1108,       // the button for all points at once
    kGuideLeaveGeneral = 1109,       // the way out of his page
    kGuideLeaveTrainingList = 1110,  // and of the list
    kGuideNextFight = 1111,          // hub: the dungeon

    // 1-3: a recruit.
    kGuideRecruiting = 1301,
    kGuideRecruitingList = 1302,       // hub: the generals
    kGuideRecruit = 1303,              // list: the button of one who can be had
    kGuideLeaveRecruitingList = 1304,  // the way out

    // 1-5: achievements, then a first look at the street.
    kGuideAchievements = 1501,
    kGuideAchievementList = 1502,    // hub: the achievements
    kGuideClaimAchievement = 1503,   // there: the first row's reward
    kGuideDailyTasks = 1504,         // the tab of the daily tasks
    kGuideLeaveAchievements = 1505,  // the way out
    kGuideStreet = 1506,             // hub: the street

    // 1-6: a skill is raised.
    kGuideSkill = 1601,
    kGuideSkillList = 1602,  // hub: the generals
    kGuideSkillCard = 1603,  // list: the first general
    kGuideSkillPage = 1604,  // his page: the skill's button
    kGuideRaiseSkill = 1605,

    // 1-8: the other skill is refined.
    kGuideRefining = 1701,
    kGuideRefiningList = 1702,  // hub: the generals
    kGuideRefiningCard = 1703,  // list: the first general
    kGuideRefiningPage = 1704,  // his page: the skill's button
    kGuideRefineSkill = 1705,
    kGuideReplaceSkill = 1706,

    // 1-10: a break-through.
    kGuideBreakThrough = 1801,
    kGuideBreakThroughList = 1802,  // hub: the generals
    kGuideBreakThroughCard = 1803,  // list: the first general
    kGuideBreakThroughTab = 1804,   // his page: training
    kGuideBreakThroughButton = 1805,
    kGuideBrokenThrough = 1806,  // shows nothing more

    // --- The street explains each place when he first comes to it ---

    kGuideTavern = 1900,       // the dearest wine
    kGuideLeaveTavern = 1901,  // the way out
    kGuideBlackMarket = 2000,
    kGuideTrainGround = 2100,
    kGuidePostHouse = 2200,   // the run
    kGuideEvents = 2300,      // names what is kept of the first events; never shown
    kGuideEvent = 2301,       // an event: the way out of its box
    kGuideRemoteDice = 2302,  // the street: the remote die
    kGuideRob = 2400,         // the first estate of another
    kGuideOccupy = 2500,      // the second
    kGuidePayToll = 2600,     // the third

    // After the first estate that he has won: his own defence.
    kGuideDefence = 2701,       // the way out of the street
    kGuideDefenders = 2702,     // hub: the formation
    kGuideDefenceTab = 2703,    // there: the defence
    kGuideDragDefender = 2704,  // from a card to the last cell

    // --- A potion before the fight for stage 1-12 ---

    kGuidePotions = 2800,  // battle: the first slot
    kGuideChoosePotion = 2801,
    kGuideDrinkPotion = 2802,

    kGuideFinished = 2803,  // also between two lessons of the street, and after a log-in
};
