#pragma once
// Makes the pictures of all machines available as resources, by names such as "theme10058/stage_free".
// content/README.md lists them.

void UseLooks();
