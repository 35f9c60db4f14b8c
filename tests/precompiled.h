// What nearly all tests use.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/precompiled.h"
