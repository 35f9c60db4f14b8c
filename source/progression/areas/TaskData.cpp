/*
 * Defines the document `TASK_CONFIG`, whose JSON is matched to `TaskData` by field names.
 */
#include "progression/areas/TaskData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::TaskData)

namespace brisklane {

OwnDocument<TaskData> taskConfig("TASK_CONFIG", engine::JsonRules::FieldNames);

}  // namespace brisklane
