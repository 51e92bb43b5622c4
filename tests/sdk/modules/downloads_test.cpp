#include <nlohmann/json.hpp>

#include "../sdk_fixture.h"
#include "base/files/file_io.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "sdk/modules/gfw_xz.h"
#include "sdk/modules/gfw_xz_task.h"

using nlohmann::ordered_json;

namespace {

using testing::ElementsAre;

struct SdkDownloads : SdkWorld {
  const std::string folder = Folders::Data() + "/list/";

  std::vector<std::string> Download(const std::vector<std::string>& names) {
    std::vector<XzItem> items;
    for (const std::string& name : names)
      items.push_back({.name = name, .url = "http://" + web.Host() + "/" + name, .xzPath = folder + name});
    std::vector<std::string> calls;
    Module<GFW_Xz>().StartXzToList(
        items, [&](xzStaue type, std::int32_t ret, const std::string&, const std::string& all, const std::string&) {
          const std::string call = std::to_string(int(type)) + " " + std::to_string(ret) + " " + all;
          if (calls.empty() || calls.back() != call) calls.push_back(call);
        });
    Until([&] { return !calls.empty() && calls.back() > "3"; });
    return calls;
  }
};

TEST_F(SdkDownloads, AListOfFilesComesWhole) {
  web.SetAnswer("/a", WebAnswer{.body = std::string(1 << 20, 'a')});
  web.SetAnswer("/b", WebAnswer{.body = std::string(2 << 20, 'b')});
  EXPECT_THAT(Download({"a", "b"}), ElementsAre("0 1 0", "1 1 3.00", "3 1 0"));
  EXPECT_EQ(Files::Read(folder + "b"), std::string(2 << 20, 'b'));
  EXPECT_THAT(Download({"a", "missing"}), ElementsAre("0 -1 0", "3 -1 0"));
  EXPECT_THAT(Download({}), ElementsAre("0 -1 0", "3 -1 0"));
}

TEST_F(SdkDownloads, ThePhoneDownloadsOneAfterTheOther) {
  GFW_XzTask& queue = Module<GFW_XzTask>();
  const auto add = [&](const std::string& url, bool urgent, std::int32_t kind = GFW_NativeXz::kNative) {
    queue.AddTask({.highLv = urgent,
                   .xiaQwType = kind,
                   .xiaQwUrl = url,
                   .cbStart = [=] { Tell(url + " begins"); },
                   .cbProcess = [=](const ordered_json& info) { Tell(info["byte"]["progress"].get<std::string>()); },
                   .cbFinish = [=](bool success, auto, auto,
                                   const std::string& path) { Tell(url + (success ? " in " : " failed") + path); }});
  };
  NativeLayer::SetAnswers(R"(
action 169 /broken/ > 2003 {"taskId": "{url}", "ret": 0}
action 169 > 2001 {"taskId": "{url}"}
+ > 2002 {"taskId": "another", "progress": "99"}
+ > 2002 {"taskId": "{url}", "progress": "45"}
+ > 2003 {"taskId": "{url}", "ret": "1", "path": "/{url}"})");
  add("first", false);
  add("broken", false);
  add("unknown kind", false, 1);
  add("urgent", true);
  Until([] { return told.size() == 8; });
  EXPECT_THAT(TakeLog(), ElementsAre("first begins", "0.45", "first in /first", "urgent begins", "0.45",
                                     "urgent in /urgent", "broken failed", "unknown kind failed"));

  // If the native layer doesn't reply in time, the next download must begin. The late reply must be ignored.
  told.clear();
  NativeLayer::SetAnswers(R"(
action 169 /silent/ =
action 169 > 2003 {"taskId": "silent", "ret": "1", "path": ""}
+ > 2003 {"taskId": "{url}", "ret": "1", "path": ""})");
  add("silent", false);
  add("next", false);
  queue.NextTask();
  Until([] { return !told.empty(); });
  EXPECT_THAT(TakeLog(), ElementsAre("next in "));
}

}  // namespace
