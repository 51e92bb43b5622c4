#pragma once
// A dialog for a drum's prize. The machine doesn't open it; only the gallery of panels in tests/gallery shows it.

#include "ui/panels/abstract_view.h"

class Effect_Theme10059_Dialog_Prize : public AbstractView {};
