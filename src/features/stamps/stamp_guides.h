#pragma once

#include <functional>

void OpenStampBookFullGuide();
