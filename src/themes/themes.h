#pragma once
// All machines: each makes its scene known.

void AddThemes();
