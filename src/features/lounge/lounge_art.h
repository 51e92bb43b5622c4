#pragma once

void AddLoungeArt();  // adds two pictures: "lounge_card", and "lounge_place", an empty frame for a card
