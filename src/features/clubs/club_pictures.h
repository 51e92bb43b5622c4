#pragma once

void AddClubPictures();  // badges, the league's shields, chests and faces for the chat
