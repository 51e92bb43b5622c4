#pragma once

// Adds the players' pictures and those of lobby themes, such as "head_3" and "theme_3".
void AddAvatars();
