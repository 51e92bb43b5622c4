#pragma once
// Rules for the resources: pictures and screens are read from their files, and what the content lacks is drawn, laid
// out or played by rule.

void UseStandIns();
