-- Children of 3 to 10 play a game, to see who wins it, how quickly, and with how many mistakes: ./run balance 7

-- ---- What they can do at 3, 4, … 10 ----
-- From studies, and estimates between them, to be replaced by what real play shows. Times are in seconds.

local figures = {
    sees = { 0.85, 0.70, 0.60, 0.53, 0.48, 0.45, 0.42, 0.39 },  -- one thing appear, and taps it
    decides = { 1.8, 1.5, 1.2, 0.93, 0.83, 0.81, 0.73, 0.64 },  -- between two
    finds = { 2.8, 2.4, 2.0, 1.7, 1.5, 1.4, 1.2, 1.1 },         -- one of several mixed pictures,
    looks = { 0.11, 0.10, 0.08, 0.07, 0.06, 0.05, 0.05, 0.045 }, -- and for each of them
    counts = { 1.5, 1.2, 1.0, 0.8, 0.7, 0.6, 0.5, 0.45 },       -- each thing beyond the first
    turns = { 3.5, 3.0, 2.5, 2.0, 1.6, 1.2, 1.1, 1.0 },         -- a shape by half a turn in the mind
    errs = { 25, 20, 18, 16, 6, 5, 3, 2 },                      -- of 100 easy choices
    yields = { 45, 45, 35, 35, 30, 25, 25, 20 },                -- taps so many of 100 things that must be left alone
    misses = { 4.5, 3.8, 3.4, 3.4, 3.0, 2.8, 2.6, 2.5 },        -- the middle by so many mm
    slips = { 4, 3, 2.5, 2, 2, 1.5, 1.5, 1 },                   -- mm, while it taps
    meets = { 0.20, 0.17, 0.14, 0.12, 0.10, 0.09, 0.08, 0.07 }, -- a moving thing too early or too late by
    drags = { 3.5, 2.8, 2.2, 1.8, 1.5, 1.3, 1.2, 1.1 },         -- over 10 cm
    drops = { 20, 15, 10, 8, 6, 5, 5, 5 },                      -- of 100 things on their way
    -- how much it keeps in mind
    places = { 2, 2.5, 3, 3.5, 4, 4.5, 5, 5.5 }, -- in their order
    words = { 2, 3, 3.5, 4, 4, 4.5, 5, 5 },      -- heard, in their order
    glance = { 2.5, 2.5, 3.5, 3.5, 3.5, 4, 4, 4 }, -- seen at once
    cards = { 2, 2, 3, 3, 4, 4, 5, 5 },          -- turned over one by one
    follows = { 1, 1.5, 2, 2, 2, 2.5, 3, 3 },    -- moving things among others alike
    ahead = { 1, 2, 3, 3, 4, 4, 4.5, 5 },        -- moves
}
local kept = { "places", "words", "glance", "cards", "follows", "ahead" }

local function at_age(by_age, at) -- by_age[at], or between two of them
    local below = math.floor(at)
    return by_age[below] + (by_age[math.ceil(at)] - by_age[below]) * (at - below)
end

local function normal() return math.sqrt(-2 * math.log(1 - math.random())) * math.cos(2 * math.pi * math.random()) end
local function happens(of_100) return math.random() * 100 < of_100 end
local function any(list) return list[math.random(#list)] end

-- ---- A child ----

local mm = 16 -- canvas points, on a phone
local frames = 30 -- a second: half as many as usual, and twice as quick

-- Half of all children are a year ahead or behind.
function new_child(age, ahead)
    local at = math.max(1, math.min(8, age - 2 + (ahead or 1.48 * normal())))
    local child = { seen = {}, patience = 600, right = 0 } -- `right`: answers; many games only count what comes of them
    for what, by_age in pairs(figures) do child[what] = at_age(by_age, at) end
    child.tires = math.max(0, 6 - at) / 5 -- within five minutes, as much as one of 3
    return child
end

local function near(at, off) -- by so many mm
    return { x = at.x + normal() * off * mm / 1.25, y = at.y + normal() * off * mm / 1.25 }
end

-- Where a finger lands that wants to meet this, wherever it moves to meanwhile
local function aim(child, at)
    local was = place(at)
    if type(at) ~= "userdata" then return near(was, child.misses) end
    wait()
    if not visible(at) then return near(was, child.misses) end
    local is, late = place(at), child.meets * normal() * frames
    return near({ x = is.x + (is.x - was.x) * late, y = is.y + (is.y - was.y) * late }, child.misses)
end

local function tap_as(child, at)
    local lands = aim(child, at)
    if leads_out(lands) then return wait(0.2) end
    press(lands)
    move(near(lands, child.slips / 2), 0.08)
    lift()
end

local function draw_as(child, game, way)
    if game.tilts then return roll(way, 0.5, child.sees / 2) end
    local drawn = { aim(child, way[1]) }
    if leads_out(drawn[1]) then return wait(0.2) end
    for i = 2, #way do drawn[i] = near(place(way[i]), child.misses / 2) end -- The eye leads the finger.
    if happens(child.drops) then
        local last = math.random(2, #drawn)
        local from, to = drawn[last - 1], drawn[last]
        drawn[last] = { x = (from.x + to.x) / 2, y = (from.y + to.y) / 2 }
        for i = #drawn, last + 1, -1 do drawn[i] = nil end
    end
    draw(drawn, 100 * mm / child.drags, game.avoid, game.avoid and way[1])
end

-- ---- How it plays ----
-- What a game's play.lua says besides right and wrong, as numbers or as functions of the answer that is looked for:
--   never                    what comes up and must be left alone, as right and wrong
--   looks                    among so many pictures the answer is found; else among all that are right or wrong
--   places, words, glance, cards, follows, ahead     so much must be kept in mind, followed or planned for it
--   counts, turns, seconds   things to count, half turns in the mind, and whatever else takes time
--   lenience                 two stars are still earned in so many times the seconds of three, 1.15 at least, and with
--                            one mistake for four right answers

local function think(child, game, answer, choices)
    local number, seconds = game.looks and amount(game, "looks", answer) or choices, 0
    if number > 2 then seconds = child.finds + child.looks * number
    else seconds = number == 2 and child.decides or child.sees end
    seconds = seconds + math.max(0, amount(game, "ahead", answer) - 1) * child.decides
        + math.max(0, amount(game, "counts", answer) - 1) * child.counts
        + amount(game, "turns", answer) * child.turns
    return amount(game, "seconds", answer) + seconds * math.max(0.5, 1 + normal() / 4)
end

local function tempted(child, game) -- by something new that must not be tapped
    local seen, one = {}, nil
    for _, thing in ipairs(answers(game.never)) do
        seen[thing] = true
        if not child.seen[thing] and happens(child.yields) then one = thing end
    end
    child.seen = seen
    return one
end

local function has(list, thing)
    for _, one in ipairs(list) do
        if one == thing and type(one) == "userdata" then return true end
    end
    return false
end

-- While it looks, what it steers gives way to what comes near.
local function dodge(child, game, way)
    if not game.avoid or not is_way(way) or not visible(way[1]) then return end
    local at, near, leap = place(way[1]), 240, 200
    local function off(thing)
        local from = place(thing)
        return at.x - from.x, at.y - from.y, math.sqrt((at.x - from.x) ^ 2 + (at.y - from.y) ^ 2)
    end
    for _, thing in ipairs(answers(game.avoid)) do
        local _, _, was = off(thing)
        if was < near then
            wait(child.sees)
            if not visible(thing) then return end
            local x, y, far = off(thing)
            if far >= was or far < 1 then return end
            press(at)
            move({ x = at.x + x / far * leap, y = at.y + y / far * leap }, leap / (100 * mm / child.drags))
            return lift()
        end
    end
end

local function answer(child, game, tired)
    local bait = tempted(child, game)
    local right, wrong = answers(game.right), answers(game.wrong)
    local one, seconds, is_right = bait, child.sees, not bait
    if not bait then
        if #right == 0 then return wait(0.05) end
        one = any(right)
        local knows = 1
        for _, what in ipairs(kept) do
            local much = amount(game, what, one)
            if much > 0 then knows = knows * math.min(1, child[what] / much) end
        end
        seconds = think(child, game, one, #wrong > 0 and #right + #wrong or 1) * (1 + 0.15 * tired)
        if #wrong > 0 and happens(child.errs * (1 + 0.6 * tired)) then
            one, is_right = any(wrong), false
        elseif math.random() > knows then -- It guesses.
            local guess = math.random(#right + #wrong)
            one, is_right = right[guess] or wrong[guess - #right], guess <= #right
        end
    end
    local knows_at = now() + seconds
    local reaches_at = knows_at - 0.3 -- The hand is on its way then: what changes now, the child sees too late.
    while now() < knows_at do
        if visible("GameSettleNode") then return end -- The time was up. Without a network that is soon gone again.
        if now() < reaches_at and has(right, one) and not has(answers(game.right), one) then return end
        dodge(child, game, one)
        wait(math.max(0, math.min(0.2, knows_at - now())))
    end
    if not playing().isOpen then return end
    for _, thing in ipairs(is_way(one) and one or { one }) do
        if type(thing) == "userdata" and not visible(thing) then return end -- It came too late.
    end
    child.right = child.right + (is_right and 1 or 0)
    if type(one) == "function" then return one() end
    if is_way(one) then return draw_as(child, game, one) end
    for _ = 1, taps_of(game, one) do tap_as(child, one) end
end

-- ---- Who only hammers ----
-- It touches whatever can be touched, twice a second, and never looks. Where the finger is drawn, it draws anywhere.

local function hammer(game)
    local again, places, is_drawn = now() + 0.5, places_to_touch(), false
    for _, what in ipairs(playing().isOpen and { "right", "wrong", "never" } or {}) do
        for _, one in ipairs(answers(game[what])) do
            if is_way(one) then
                is_drawn, places[#places + 1], places[#places + 2] = true, place(one[1]), place(one[#one])
            elseif type(one) ~= "function" then
                places[#places + 1] = place(one)
            end
        end
    end
    if game.tilts then
        local angle = 2 * math.pi * math.random()
        tilt { math.cos(angle) / 2, math.sin(angle) / 2, -0.9 }
    elseif #places > 0 then
        press(any(places))
        if is_drawn then move(any(places), 0.3) else wait(0.1) end
        lift()
    end
    wait(math.max(0.03, again - now()))
end

-- ---- A play ----

-- Lets the player do `act` again and again, which is told the seconds since the beginning.
local function play_level(id, level, player, act)
    enter_level(id, level)
    local begin, forgives_all = now(), playing().forgivesAll
    while not visible("GameSettleNode") and now() - begin < player.patience do act(now() - begin) end
    local last, is_over = playing(), visible("GameSettleNode")
    return string.format("{ is_won = %s, seconds = %d, right = %d, wrong = %d, errors = %d, score = %d, target = %d, "
        .. "is_timed = %s, forgives_all = %s, most = %d }",
        is_over and (not last.isTimed or last.score >= last.targetScore), is_over and last.seconds or player.patience,
        math.max(last.right, player.right), last.wrong,
        forgives_all and 0 or last.wrong, last.score, last.targetScore, last.isTimed, forgives_all, last.most)
end

local function watch(game, id, level, child)
    local perfect_tap, perfect_drag = tap, drag -- for games that move the hand themselves
    tap = function(at) tap_as(child, at) end
    drag = function(from, to) draw_as(child, {}, { from, to }) end
    local told = play_level(id, level, child, function(seconds)
        if not playing().isOpen then return wait(0.05) end
        answer(child, game, child.tires * math.min(1, seconds / 300))
    end)
    tap, drag = perfect_tap, perfect_drag
    return told
end

child_plays = watch -- for scripts that let children play more than one game

local function watch_hammering(game, id, level)
    return play_level(id, level, { patience = 200, right = 0 }, function() hammer(game) end)
end

local function watch_faultless(game, id, level) -- as quickly as the game lets it
    return play_level(id, level, { patience = 600, right = 0 }, function()
        local all = playing().isOpen and answers(game.right) or {}
        if all[1] and playing().isOpen then give_answer(game, all[1]) end
        wait(0.1)
    end)
end

-- ---- What the stars ask for ----

local function share(plays, is_so)
    local count = 0
    for _, play in ipairs(plays) do count = count + (is_so(play) and 1 or 0) end
    return #plays > 0 and count / #plays or 0
end

local function part(plays, what, of) -- below or at this value lie so many of the plays
    local values = {}
    for _, play in ipairs(plays) do values[#values + 1] = play[what] end
    table.sort(values)
    return values[math.max(1, math.min(#values, math.ceil(#values * of)))] or 0
end

local function stars(play, row)
    if not play.is_won then return 0 end
    if play.is_timed then
        return play.score >= row.Star3Score and 3 or play.score >= row.Star2Score and 2 or 1
    end
    local is_quick, is_sure = play.seconds <= row.Star1Time, play.errors <= row.Star2Error
    if is_quick and is_sure then return play.most end
    if not is_quick and not is_sure or play.seconds > row.Star2Time or play.errors > row.Star1Error then return 1 end
    return 2
end

local function earning(plays, row, least) -- the share that earns so many stars, or more
    return share(plays, function(play) return stars(play, row) >= least end)
end

-- What is usual on a level, between its neighbours, so that limits run smoothly
local function usual(levels, level, what, of) -- `of`: it grows with that, such as the time with the right answers
    local own, sum, count = levels[level], 0, 0
    local function each(plays) return of and math.max(1, part(plays, of, 0.5)) or 1 end
    for near = level - 1, level + 1 do
        local plays, weight = levels[near] or {}, near == level and 2 or 1
        if plays[1] and plays[1].is_timed == own[1].is_timed then
            sum, count = sum + weight * part(plays, what, 0.5) / each(plays), count + weight
        end
    end
    return sum / count * each(own)
end

-- The plays of a level's own age, and those of the levels beside it as if they were of this one
local function with_neighbours(levels, level)
    local all, own = {}, levels[level]
    local seconds, score = usual(levels, level, "seconds", "right"), usual(levels, level, "score")
    for near = level - 1, level + 1 do
        local plays = levels[near] or {}
        local function median(what) return math.max(1, part(plays, what, 0.5)) end
        for _, play in ipairs(plays) do
            if play.is_timed == own[1].is_timed then
                all[#all + 1] = { is_won = play.is_won, is_timed = play.is_timed, forgives_all = play.forgives_all,
                    most = play.most, score = play.score * score / median("score"),
                    seconds = play.seconds * seconds / median("seconds"),
                    errors = play.errors * math.max(1, part(own, "right", 0.5)) / median("right") }
            end
        end
    end
    return all, seconds
end

-- Of the children at a level's own age about four in ten earn three stars, four two, and two one. But three stars allow
-- one mistake for four right answers, and two stars twice as many: where too few play so well, the level is too hard.
local function limits(game, level, own, plays, usual_time)
    local row = { Level = level, Star1Score = 0, Star2Score = 0, Star3Score = 0, Star1Time = 0, Star2Error = 0,
        Star2Time = 0, Star1Error = 0, UsualTime = math.floor(usual_time + 0.5) }
    if own[1].is_timed then
        row.UsualTime = part(own, "seconds", 0.5)
        row.Star1Score = own[1].target
        row.Star2Score = math.max(row.Star1Score + 1, math.ceil(part(plays, "score", 0.2)))
        row.Star3Score = math.max(row.Star2Score + 1, math.ceil(part(plays, "score", 0.6)))
        return row
    end
    row.Star2Time, row.Star1Error = math.huge, math.huge
    -- Where the game sets the pace, no second decides.
    local quick = math.max(part(plays, "seconds", 0.25) * 1.1, part(own, "seconds", 0.4))
    local most = math.max(1, part(own, "right", 0.5) // 4)
    row.Star2Error = math.max(1, math.min(most, math.floor(part(plays, "errors", 0.5) + 0.5)))
    -- No time makes up for what help has cost.
    local three = math.min(0.4, 0.9 * share(plays, function(play) return play.most == 3 end))
    for of = 0.4, 0.94, 0.02 do -- Who is both slow and careless gets a single star in any case: few must be so.
        row.Star1Time = math.ceil(math.max(quick, part(plays, "seconds", of)))
        if earning(plays, row, 3) >= three and earning(plays, row, 2) >= 0.8 then break end
    end
    for of = 1, 0.4, -0.02 do
        row.Star2Time = math.ceil(math.max(row.Star1Time * (game.lenience or 1.15), part(plays, "seconds", of)))
        row.Star1Error = math.max(row.Star2Error + 1, game.lenience and most or 0,
            math.min(2 * most, 3 * row.Star2Error, math.floor(part(plays, "errors", of) + 0.5)))
        if earning(plays, row, 2) <= 0.8 then break end
    end
    return row
end

-- How far the limits of a level lie apart hangs on its few slowest plays: what is usual around it counts.
-- But no level asks for more speed than its own children have, or a faultless play: some games set the pace, or chance
-- does.
local function smooth(rows, own, least)
    local function around(level, far, near)
        local sum, count = 0, 0
        for beside = level - 2, level + 2 do
            local row, weight = rows[beside], 3 - math.abs(beside - level)
            if row and row.Star1Time > 0 then sum, count = sum + weight * row[far] / row[near], count + weight end
        end
        return sum / count
    end
    local smoothed = {}
    for level, row in ipairs(rows) do
        if row.Star1Time > 0 then
            local three = math.max(part(own[level], "seconds", 0.4), least[level],
                row.UsualTime * around(level, "Star1Time", "UsualTime"))
            smoothed[level] = {
                Star1Time = math.ceil(three), Star2Time = math.ceil(three * around(level, "Star2Time", "Star1Time")),
                Star1Error = math.max(row.Star2Error + 1,
                    math.floor(row.Star2Error * around(level, "Star1Error", "Star2Error") + 0.5)) }
        end
    end
    for level, limits in pairs(smoothed) do
        for column, limit in pairs(limits) do rows[level][column] = limit end
    end
end

-- Who only hammers earns a single star, as far as limits can tell it from children that play well.
local function refuse_hammering(game, row, plays, hammered)
    for lucky = 0.05, 0.5, 0.05 do -- so many of 100 who only hammer are still taken for children
        if earning(hammered, row, 2) < lucky then return end
        local strict = setmetatable({}, { __index = row })
        if plays[1].is_timed then
            strict.Star2Score = math.max(row.Star2Score, part(hammered, "score", 1.05 - lucky) + 1)
            strict.Star3Score = math.max(row.Star3Score, strict.Star2Score + 1)
        elseif plays[1].forgives_all then
            local least = math.ceil(row.Star1Time * (game.lenience or 1.15))
            strict.Star2Time = math.max(least, math.min(row.Star2Time, part(hammered, "seconds", lucky) - 1))
        else
            local errors = part(hammered, "errors", lucky)
            strict.Star2Error = math.max(1, math.min(row.Star2Error, errors - 2))
            strict.Star1Error = math.max(strict.Star2Error + 1, math.min(row.Star1Error, errors - 1))
        end
        if earning(plays, strict, 2) >= 0.6 and earning(plays, strict, 3) >= 0.3 then
            for column, limit in pairs(strict) do row[column] = limit end
            return
        end
    end
end

-- A first day is no race: on level 1 two stars wait up to a quarter longer for who takes its time. Who only hammers
-- earns no more three stars by that, and hardly more often two. Where children gain by it, it may gain as much as they
-- do, or earn two stars in half of its plays.
local function wait_longer(row, plays, hammered)
    for percent = 125, 105, -5 do
        local patient = setmetatable({ Star2Time = math.ceil(row.Star2Time * percent / 100) }, { __index = row })
        -- Who makes several mistakes must be as quick for two stars as for three.
        if row.Star2Error > 1 then patient.Star1Time = math.ceil(row.Star1Time * percent / 100) end
        local function gain(of, least) return earning(of, patient, least) - earning(of, row, least) end
        local children, hammering = gain(plays, 2), gain(hammered, 2)
        local is_fair = hammering <= math.max(children, 0.05) or children > 0 and earning(hammered, patient, 2) <= 0.5
        if is_fair and gain(hammered, 3) <= 0 then
            for column, limit in pairs(patient) do row[column] = limit end
            return
        end
    end
end

local columns = { "Level", "Star1Score", "Star2Score", "Star3Score", "Star1Time", "Star2Error", "Star2Time",
    "Star1Error", "UsualTime" }

local function write(file, rows)
    local lines = {}
    for _, row in ipairs(rows) do
        local cells = {}
        for _, column in ipairs(columns) do cells[#cells + 1] = string.format('"%s": %d', column, row[column]) end
        lines[#lines + 1] = "{" .. table.concat(cells, ", ") .. "}"
    end
    local out = assert(io.open(file, "w"))
    out:write("[\n", table.concat(lines, ",\n"), "\n]\n")
    out:close()
end

-- ---- All of them ----

local function percent(part) return math.floor(100 * part + 0.5) end

local function jumps(from, to, least) return math.abs(to - from) > math.max(least, math.min(from, to) / 2) end

-- What is wrong with a level
local function notes(age, row, before, own, hammered)
    local all, usual = {}, part(own, "seconds", 0.5)
    local function note(...) all[#all + 1] = string.format(...) end
    local won, best = earning(own, row, 1), earning(own, row, 3)
    if won < 0.9 then
        note("too hard: %d of 100 win", percent(won))
    elseif best < 0.25 then
        note("too hard: %d of 100 earn three stars", percent(best))
    end
    if own[1].is_timed then
        local target = part(own, "score", 0.5) * 0.6
        if math.abs(own[1].target - target) > target / 4 then note("TargetScore %.0f?", target) end
    elseif usual > 30 * age or usual < 10 * age then -- It should be a minute at 3, two at 6, three at 9.
        note(usual > 20 * age and "too long" or "short")
    end
    if earning(hammered, row, 2) > 0.34 then
        note("hammering earns %d stars", earning(hammered, row, 3) > 0.34 and 3 or 2)
    end
    if before and (before.Star3Score > 0) == (row.Star3Score > 0) and (jumps(before.Star3Score, row.Star3Score, 20)
        or jumps(before.Star1Time, row.Star1Time, 10) or jumps(before.Star2Error, row.Star2Error, 2)) then
        note("limits jump")
    end
    return table.concat(all, ", ")
end

local function shown(plays, row)
    if #plays == 0 then return "                " end
    local function with(count) return 100 * share(plays, function(play) return stars(play, row) == count end) end
    return string.format("%3.0f %3.0f %3.0f %3.0f ", with(3), with(2), with(1), with(0))
end

-- A single one, to be looked at
local function show_child(game, id, level)
    local name, age = string.format("game%d-level%d", id, level), age_of(id, level)
    film(name)
    local told = watch(game, id, level, new_child(age, 0))
    wait(3)
    film()
    print(string.format("A child of %.0f: %s\nIt is to be seen in %s-1.png, …", age, told, name))
end

-- Children of a level's own age, younger and older ones, who only hammers, and who makes no mistake
local hammering, faultless = 4, 5
local groups = { { years = 0, jobs = 5 }, { years = -2, jobs = 1 }, { years = 2, jobs = 1 }, { years = 0, jobs = 10 },
    { years = 0, jobs = 1 } }
if not balance.is_single then groups[1].jobs, groups[2].jobs, groups[3].jobs = 3, 0, 0 end -- That is quicker.
local in_job = 4 -- plays

function play_game(id, name, game)
    go_home { device = "game" .. id, frames = frames } -- as new for each game
    if balance.level > 0 then return show_child(game, id, balance.level) end
    enter_level(id, 1)
    if not visible("Top/Menu") then return print(string.format("Game %d, %s, has no result.", id, name)) end
    -- What is loaded and heard now, the others need not load again.
    play_level(id, 1, { patience = 20, right = 0 }, function() hammer(game) end)
    network(false) -- Nobody else is asked from here on.
    wait(1)
    local jobs, plays = {}, {}
    for level = levels(id), 1, -1 do -- The longest first
        plays[level] = { {}, {}, {}, {}, {} }
        for number, group in ipairs(groups) do
            local age = age_of(id, level) + group.years
            for _ = 1, age >= 3 and age <= 10 and group.jobs or 0 do
                jobs[#jobs + 1] = { level = level, group = number, age = age }
            end
        end
    end
    local told = all_at_once(#jobs, function(i)
        local job, all = jobs[i], {}
        for play = 1, in_job do
            seed(i * in_job + play)
            all[play] = job.group == hammering and watch_hammering(game, id, job.level)
                or job.group == faultless and watch_faultless(game, id, job.level)
                or watch(game, id, job.level, new_child(job.age))
        end
        return table.concat(all, ", ")
    end)
    for i, job in ipairs(jobs) do
        for _, play in ipairs(load("return {" .. told[i] .. "}")()) do
            table.insert(plays[job.level][job.group], play)
        end
    end

    print(string.format("Game %d, %s", id, name))
    print("             seconds:                      of 100 earn 3, 2, 1 and no stars:")
    print("level  age  quick  usual   slow  mistakes  of this age       2 years younger   2 years older     hammering")
    local own, least, rows, earned = {}, {}, {}, 0
    for level, groups in ipairs(plays) do
        own[level] = groups[1]
        -- What moves in its way may trap the best hand, too.
        least[level] = 1.05 * part(groups[faultless], "seconds", game.avoid and 0.5 or 1)
    end
    for level in ipairs(plays) do rows[level] = limits(game, level, own[level], with_neighbours(own, level)) end
    smooth(rows, own, least)
    for level, groups in ipairs(plays) do
        local row, hammered = rows[level], groups[hammering]
        refuse_hammering(game, row, with_neighbours(own, level), hammered)
        if level == 1 then wait_longer(row, own[level], hammered) end
        for least = 1, 3 do earned = earned + earning(hammered, row, least) / #plays end
        print(string.format("%5d  %4.1f %5d  %5d  %5d  %8d  %s  %s  %s  %s %s", level, age_of(id, level),
            part(own[level], "seconds", 0.25), part(own[level], "seconds", 0.5), part(own[level], "seconds", 0.75),
            part(own[level], "wrong", 0.5), shown(own[level], row), shown(groups[2], row), shown(groups[3], row),
            shown(hammered, row), notes(age_of(id, level), row, rows[level - 1], own[level], hammered)))
    end
    if plays[1][1][1].forgives_all then
        print(string.format("Mistakes cost no star, only time: who hammers earns %.1f stars on average.", earned))
    end
    if balance.writes then write(balance.folder .. "/tables/Game" .. id .. "ScoreToStar.json", rows) end
end
