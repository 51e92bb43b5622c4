#pragma once
// A dialog for a drum's prize, which no machine opens.

#include "ui/panels/abstract_view.h"

class Effect_Theme10059_Dialog_Prize : public AbstractView {};
