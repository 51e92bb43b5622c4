#pragma once
// What a drum was worth, by its screen alone. No machine opens it.

#include "ui/panels/abstract_view.h"

class Effect_Theme10059_Dialog_Prize : public AbstractView {};
