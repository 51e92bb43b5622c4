#include "ui/panels/prefab_loader.h"

namespace {

struct Preload {
  Ref<ResLoader> loader;
  std::map<std::string, AssetRef<Template>, std::less<>> templates;
  bool over = false;
};
std::vector<std::shared_ptr<Preload>> cache;
bool loadOver = false;

std::shared_ptr<Preload> Find(const Ref<ResLoader>& loader) {
  const auto found = std::ranges::find(cache, loader, &Preload::loader);
  return loader && found != cache.end() ? *found : nullptr;
}

}  // namespace

Ref<ResLoader> PrefabLoader::PreLoadListAdd(const std::vector<std::string>& preLoadList) {
  auto preload = std::make_shared<Preload>(ResLoader::Allocate());
  cache.push_back(preload);
  for (const std::string& name : preLoadList)
    preload->loader->Add2Load<Template>(name, [preload = preload.get()](bool success, Res* res) {
      if (const AssetRef<Template> made = success ? res->Asset<Template>() : nullptr)
        preload->templates[made->name] = made;
    });
  preload->loader->LoadAsync([preload = preload.get()] { loadOver = preload->over = true; });
  return preload->loader;
}

bool PrefabLoader::LoadOver() { return loadOver; }

AssetRef<Template> PrefabLoader::GetLoadObj(const Ref<ResLoader>& resLoader, std::string_view name) {
  const std::shared_ptr<Preload> preload = Find(resLoader);
  if (!preload || !preload->over) return nullptr;
  const auto made = preload->templates.find(name);
  return made == preload->templates.end() ? nullptr : made->second;
}

void PrefabLoader::UnLoadRes(const Ref<ResLoader>& resLoader) {
  const std::shared_ptr<Preload> preload = Find(resLoader);
  if (!preload) return;
  loadOver = false;
  std::erase(cache, preload);
  preload->loader->Recycle2Cache();
}
