#pragma once

// Registers the pictures of players and of lobby themes, under names such as "head_3" and "theme_3".
void AddAvatars();
