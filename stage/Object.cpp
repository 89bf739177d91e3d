int stageIsHere;
