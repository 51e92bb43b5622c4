#include "startup/sdk/text_files.h"

#include "base/files/data_module.h"
#include "base/files/file_util.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/log.h"
#include "engine/web.h"

std::string FileHelper::ReadFile(const std::string& file, bool isEncrypt) {
  constexpr double kWaitTime = 60;  // seconds; Wait returns false after this time, and the loop waits again
  std::string text;
  try {
    const WebRequestRef request = Web::Get(file);
    while (!request->Wait(kWaitTime)) {
    }
    if (request->Failed()) LogError("ReadFile error = " + request->Error());
    text = isEncrypt ? DataModule::ReadFileAndDecrypByByte(request->Body()) : FileUtil::GetUTF8String(request->Body());
  } catch (const std::exception& failure) {
    LogError(std::string("ReadFile error = ") + failure.what());
  }
  if (TrimBlanks(text).empty()) LogError("err! text is empty!");
  return text;
}

std::map<std::string, IniFile::Section> IniFile::ReadWholeIni(std::string_view content) {
  std::map<std::string, Section> sections;
  std::string current;
  for (const std::string& piece : Split(content, '\n')) {
    const std::string_view line = TrimBlanks(piece);
    if (line.empty() || line.starts_with('#')) continue;
    if (line.starts_with('[') && line.ends_with(']')) {
      current = line.substr(1, line.size() - 2);
      sections[current].clear();
      continue;
    }
    const std::size_t equals = line.find('=');
    if (equals == line.npos) {
      LogError("err ! lind.indexof('=') < 0");
      continue;
    }
    sections.at(current)[std::string(TrimBlanks(line.substr(0, equals)))] = TrimBlanks(line.substr(equals + 1));
  }
  return sections;
}
