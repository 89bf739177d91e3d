#pragma once
#include "utils/Files.h"

// Where the app keeps its files.
struct Folders {
    static const Path& Data();               // its own, kept from run to run
    static void SetData(const Path& folder); // before anything is read; scripts take an empty one
    static const Path& Program();            // what was installed, the packaged bundles among it
    static Path Pictures();                  // the person's own
};

// The app's names for the folders below its data
struct GlobalVariableUtils {
    static Path ConfigFolderPath() { return Folders::Data() + "/config/"; }
    static Path BundleFolderPath() { return Folders::Data() + "/bundles/Android/"; }
    static Path StreamingBundleFolderPath() { return Folders::Program() + "/bundles/Android/"; }
    static Path SpriteFolderPath() { return Folders::Data() + "/sprite/"; }
    static Path ArchiveFolderPath() { return Folders::Data() + "/archive/"; }
    static Path APKFolderPath() { return Folders::Data() + "/apk/"; }
    static Path AudioFolderPath() { return Folders::Data() + "/audio/"; }
    static Path FilmFolderPath() { return Folders::Data() + "/film/"; }
    static Path DrawFolderPath() { return Folders::Data() + "/draw/"; }
    static Path TextureFolderPath() { return Folders::Data() + "/texture/"; }
    static Path PrintScreenPath() { return Folders::Data() + "/PrintScreen/shareImg.jpg"; } // shared last
    static constexpr std::string_view AudioBtnClick = "BtnClick";
    static constexpr std::string_view CommonResourcesFolderName = "CommonResources";
};
