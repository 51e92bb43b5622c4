#pragma once
// The precompiled header of tests from `ui` up.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "screens.h"
