#include "progression/areas/TaskData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::TaskData)
