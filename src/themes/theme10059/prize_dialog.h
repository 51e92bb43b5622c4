#pragma once
// A dialog for a drum's prize. No machine opens it.

#include "ui/panels/abstract_view.h"

class Effect_Theme10059_Dialog_Prize : public AbstractView {};
