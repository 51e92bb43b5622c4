#pragma once

void AddClubPictures();  // badges of clubs, shields of the league's tiers, chests, and emojis for the chat
