#pragma once

void OpenTablePlayers();
