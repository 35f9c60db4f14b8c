#include "meta_shell/help/HelpConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::HelpConfigData)
