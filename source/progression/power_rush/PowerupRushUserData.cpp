/*
 * Lets the saved power rush event be converted to and from JSON.
 */
#include "progression/power_rush/PowerupRushUserData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::PowerupRushUserData)
