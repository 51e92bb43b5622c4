#pragma once
// Headers that all tests include. They are precompiled.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common.h"
