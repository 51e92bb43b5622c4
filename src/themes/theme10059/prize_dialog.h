#pragma once
// A dialog for a drum's prize. The machine doesn't use this dialog at present.

#include "ui/panels/abstract_view.h"

class Effect_Theme10059_Dialog_Prize : public AbstractView {};
