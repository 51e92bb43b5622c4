#pragma once
// A screen of everything that the interface knows, to look at and to try the drive commands on.

void StartDemo();
