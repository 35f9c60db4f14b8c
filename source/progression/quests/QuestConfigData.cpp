/*
 * Makes the quest configuration readable from JSON and defines the QUEST_CONFIG document that
 * holds it.
 */
#include "progression/quests/QuestConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::QuestConfigData)
RECORD_JSON(brisklane::QuestData)

namespace brisklane {

OwnDocument<QuestConfigData> questConfig("QUEST_CONFIG");

}  // namespace brisklane
