#pragma once
// Pictures and screens for the resources: files are read, and what the content lacks is drawn and laid out by rule.

void UseStandIns();
