#include "themes/themes.h"

namespace Theme10000 {
void Add();
}

void AddThemes() { Theme10000::Add(); }
