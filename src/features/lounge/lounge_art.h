#pragma once

void AddLoungeArt();  // the pictures of a member's card, "lounge_card", and of the place where it will lie,
                      // "lounge_place"
