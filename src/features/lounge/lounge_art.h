#pragma once

void AddLoungeArt();  // adds the pictures "lounge_card" and "lounge_place", an empty place for a card
