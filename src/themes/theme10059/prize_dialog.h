#pragma once
// A dialog for a drum's prize. Only the gallery of panels in tests/gallery opens this dialog.

#include "ui/panels/abstract_view.h"

class Effect_Theme10059_Dialog_Prize : public AbstractView {};
