-- The tiles that show this picture: it finds them as a child does.
local function tiles(picture)
    return function()
        local all = {}
        for _, tile in ipairs(find_all("Picture", find("SingleGame99/Tiles"))) do
            if look(tile).sprite == "Common/OtherSprite/" .. picture then all[#all + 1] = tile end
        end
        return all
    end
end

play_game(99, "找星星", { right = tiles("star-full"), wrong = tiles("star-empty") })
