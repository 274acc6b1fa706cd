#include "ContentSite.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "Trouble.h"
#include "core/Digest.h"
#include "core/GameConfig.h"
#include "data/Texts.h"
#include "engine/Content.h"

namespace {

std::string Bundle() {
    nlohmann::ordered_json texts;
    std::string names;
    const auto folder = engine::ContentFile("Configs/LocalText", {".txt"}).value().parent_path();
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() == ".md") continue;
        const std::string name = file.path().stem();
        names += name + "\n";
        texts[name] = engine::ReadFile(file.path()).value_or("");
    }
    texts["Alltxts"] = names;
    return texts.dump();
}

}  // namespace

ContentSite::ContentSite()
    : bundle(Bundle()),
      announcement(engine::ContentText(GameConfig::GetLanguage() == 0 ? "announce_En" : "announce").value_or("")) {}

std::optional<std::string> ContentSite::Get(std::string_view path, std::string_view address) const {
    if (Trouble::Is("content")) return {};
    if (path.ends_with("/conf.txt")) {
        return fmt::format("version = {}\nstate = {}\ntips = {}\nserver = {},{}\nguest = 1\nsuishi = 1\njihuoma = 1\n",
                           Trouble::Is("version") ? "99.0.0" : GameConfig::GetClientVersion(),
                           int(Trouble::Is("maintenance")), TemplateLocalText::GetText("server_maintenance"),
                           TemplateLocalText::GetText("server_home"), address);
    }
    if (path.ends_with("/announce.txt")) return announcement;
    if (path.ends_with("/assets/tables.abd")) return Trouble::Is("bundle") ? bundle.substr(100) : bundle;
    if (path.ends_with("/assets/tables.abd.manifest")) {
        // In the form in which the engine's tools wrote it.
        const std::string hash = Trouble::Is("hash")  ? "none"
                                 : Trouble::Is("key") ? std::string(32, 'a')
                                                      : Encrypter::MD5OfBytes(bundle);
        return fmt::format(
            "ManifestFileVersion: 0\nCRC: 0\nHashes:\n  AssetFileHash:\n    serializedVersion: 2\n    "
            "Hash: {}\nHashAppended: 0\nClassTypes: []\nAssets: []\nDependencies: []\n",
            hash);
    }
    return {};
}
