#pragma once

// The pictures that a player chooses from for himself and his profile: "head_3", "theme_3".
void AddAvatars();
