#pragma once
// The precompiled header of tests.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common.h"
